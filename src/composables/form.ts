import { reactive } from 'vue'
import { keepDraft } from './drafts'

/** The values that the app itself has filled into each form. */
const filled = new WeakMap<object, string>()
const noteFilled = (form: object) => filled.set(form, JSON.stringify(form))

/** Whether the form holds anything that the user has typed or chosen. */
export const isTouched = (form: object) => JSON.stringify(form) !== filled.get(form)

/**
 * The fields of a form. If the user must sign in before sending it, a link closes the page or the app is reloaded, the
 * fields are filled in again afterwards. `of` names the record that the form is about, if the page's URL doesn't. A form
 * for the number of a card, an account, an identity or a coupon is `isSecret`: a reload forgets it. For passwords and
 * codes use `reactive`, because they must not be kept at all.
 */
export function useForm<Fields extends object>(fields: Fields, of: unknown = '', { isSecret = false } = {}) {
  const form = reactive(fields)
  noteFilled(form)
  keepDraft(
    `${Object.keys(fields).join()} ${String(of)}`,
    () => (isTouched(form) ? { ...form } : undefined),
    (draft) => Object.assign(form, draft),
    { overLinks: true, isSecret },
  )
  return form
}

/** Fills a record into the form, unless the user has typed there: a late or repeated response must not undo that. */
export function fillForm<Form extends object>(form: Form, record: Partial<Form>) {
  if (isTouched(form)) return
  Object.assign(form, record)
  noteFilled(form)
}
