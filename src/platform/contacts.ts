import { appConfig } from '@/config/settings'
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

const plugin = nativePlugin<ContactsPlugin>('Contacts')
const { contacts } = navigator as { contacts?: BrowserContacts }
const madeUp = isNative ? [] : appConfig.browserContacts

/** False where names and numbers can only be typed. */
export const hasContacts = plugin !== undefined || contacts !== undefined || madeUp.length > 0

/** Lets the user pick a contact; undefined when they pick none. */
export async function chooseContact(): Promise<Contact | undefined> {
  if (plugin) {
    const { contact } = await plugin.pickContact({ projection: { name: true, phones: true } })
    return { name: contact.name?.display ?? '', phone: contact.phones?.[0]?.number ?? '' }
  }
  if (contacts) {
    const [contact] = await contacts.select(['name', 'tel'])
    return contact && { name: contact.name?.[0] ?? '', phone: contact.tel?.[0] ?? '' }
  }
  const index = await showActionSheet(madeUp)
  if (index === undefined) return undefined
  const [name, ...phone] = madeUp[index].split(' ')
  return { name, phone: phone.join(' ') }
}
