import { showActionSheet } from './dialogs'
import { isNative, nativePlugin } from './native'

export interface Contact {
  name: string
  phone: string
}

interface ContactsPlugin {
  pickContact(options: { projection: { name: true; phones: true } }): Promise<{
    contact: { name?: { display: string | null }; phones?: { number: string | null }[] }
  }>
}

interface BrowserContacts {
  select(properties: ['name', 'tel']): Promise<{ name?: string[]; tel?: string[] }[]>
}

const MADE_UP: Contact[] = [
  { name: '林小满', phone: '138 0013 8001' },
  { name: '周远', phone: '+86 139-0013-9002' },
]

/** Lets the user pick a contact; undefined when they pick none. */
export async function chooseContact(): Promise<Contact | undefined> {
  const plugin = nativePlugin<ContactsPlugin>('Contacts')
  if (plugin) {
    const { contact } = await plugin.pickContact({ projection: { name: true, phones: true } })
    return { name: contact.name?.display ?? '', phone: contact.phones?.[0]?.number ?? '' }
  }
  const { contacts } = navigator as { contacts?: BrowserContacts }
  if (contacts) {
    const [contact] = await contacts.select(['name', 'tel'])
    return contact && { name: contact.name?.[0] ?? '', phone: contact.tel?.[0] ?? '' }
  }
  if (isNative) return undefined
  // A browser without contacts offers some made-up ones.
  const index = await showActionSheet(MADE_UP.map(({ name, phone }) => `${name} ${phone}`))
  return index === undefined ? undefined : MADE_UP[index]
}
