import { onAppHide, onPageHide } from '@/platform/launch'
import { onGivenUp, onOpening } from '@/platform/pages/stack'
import { decode } from '@/platform/pages/url'
import { keepUntilClosed, readStorage, readUntilClosed } from '@/platform/storage'
import { getUserInfo, type UserInfo } from './user'

/*
 * What outlasts what. An open page keeps all of its state; the table tells what is there again after the page was closed.
 *
 *   declared by                      reload   app's   new       another   sign-   link to   home
 *                                             end     sign-in   member    out     a tab     button
 *   ref, reactive                    -        -       -         -         -       -         -
 *   setQuery: the page's address     yes      -       yes       -         -       -         -
 *   useDraft, keepDraft              yes      -       yes       -         -       -         -
 *   useForm, or with `overLinks`     yes      -       yes       -         -       yes       -
 *   handOvers                        yes      -       yes       -         -       yes       yes
 *   globalData                       -        -       yes       yes       yes     yes       yes
 *   STORED_RECORDS: user             yes      yes     -         -         -       yes       yes
 *                   returning user   yes      yes     yes       -         -       yes       yes
 *                   phone            yes      yes     yes       yes       yes     yes       yes
 *
 * A new sign-in is one by the same member, whose last one has run out. With `isSecret` nothing outlasts a reload. The back
 * arrow gives up the drafts of its page, a home button those of all open pages. On the checkout page all drafts outlast a
 * link.
 *
 * This file has the records of drafts (`useDraft`, `keepDraft` and `useForm`) and of hand-overs. They last as long as the
 * browser's tab or the app's run. Each belongs to the user who wrote it, and nobody else gets it. A guest's go on with the
 * member who signs in.
 */

interface KeptRecord {
  key: string
  /** The member's id; empty for a guest. */
  owner: string
  value: unknown
  /** Only in memory, because it holds the number of a card, an identity or the like. */
  isSecret?: boolean
  /** It is also for a page that the user opens anew. */
  isLasting?: boolean
}

const SLOT = 'kept'
/** More than open pages can need. */
const MOST = 100
/** In characters. Browsers give all records together some five million. */
const LARGEST = 500_000

const ownerOf = (id: UserInfo['id']) => String(id ?? '')
export const currentOwner = () => ownerOf(getUserInfo()?.id)
/** The member whose sign-in has run out. */
export const expiredOwner = () => ownerOf(readStorage('expired_user_id'))

/** The newest last. */
let records: KeptRecord[] | undefined
const readAll = () => (records ??= readUntilClosed<KeptRecord>(SLOT))

/** The drafts of open pages. Their records are only needed if a reload closes the pages. */
const open = new Set<() => KeptRecord | undefined>()

/** A member who has signed out leaves nothing. One whose sign-in has run out may come back. */
const mayReturn = ({ owner }: KeptRecord) => !owner || owner === currentOwner() || owner === expiredOwner()

function outlastsReload(record: KeptRecord) {
  if (record.isSecret || !mayReturn(record)) return false
  const text = JSON.stringify(record)
  // The browser forgets a picture that was just picked, which has such a URL.
  return text.length < LARGEST && !text.includes('"blob:')
}

function save() {
  const all = [...readAll(), ...[...open].flatMap((read) => read() ?? [])]
  // What is out of date must not come back, such as a purchase that was ordered since.
  if (!keepUntilClosed(SLOT, all.filter(outlastsReload))) keepUntilClosed(SLOT, [])
}
onAppHide(save)
onPageHide(save)

function replaceAll(kept: KeptRecord[]) {
  records = kept.slice(-MOST)
  save()
}

const isOwn = ({ owner }: KeptRecord) => owner === currentOwner()

/** The user's own records whose keys begin so. */
export const ownRecords = (start: string) =>
  readAll().filter((record) => isOwn(record) && record.key.startsWith(start))

export const findKept = (key: string) => ownRecords(key).findLast((record) => record.key === key)?.value

export const forgetKept = (key: string) =>
  replaceAll(readAll().filter((record) => !isOwn(record) || record.key !== key))

/** For the drafts of the page at this address. After a reload, the browser has encoded what stood there as it is. */
export const draftKey = (address: string, name = '') => `${decode(address)} ${name}`

/** Forgets anybody's drafts there, or on all pages, also those of a member whose sign-in has run out. */
export function forgetDrafts(address?: string) {
  // Addresses begin with "/". What one page hands to the next has other keys, and stays.
  const start = address === undefined ? '/' : draftKey(address)
  const left = readAll().filter(({ key, isLasting }) => isLasting || !key.startsWith(start))
  if (left.length < readAll().length) replaceAll(left)
}

onOpening(({ fullPath }, { isReopened }) => isReopened || forgetDrafts(fullPath))
onGivenUp(() => forgetDrafts())

export function keep(record: KeptRecord) {
  const others = readAll().filter(({ key, owner }) => key !== record.key || owner !== record.owner)
  replaceAll(mayReturn(record) ? [...others, record] : others)
}

/** Until the returned function is called, a reload keeps what `read` returns. */
export function keepOverReload(read: () => KeptRecord | undefined) {
  open.add(read)
  return () => void open.delete(read)
}

/** Call it before a user signs in. */
export function passOnKept({ id }: UserInfo) {
  const owner = ownerOf(id)
  const theirs = readAll().filter((record) => !record.owner || record.owner === owner)
  replaceAll(theirs.map((record) => ({ ...record, owner })))
}

/** Call it when the user signs out. */
export function forgetAllKept() {
  records = []
  keepUntilClosed(SLOT, [])
}
