import { reactive } from 'vue'
import { keepOverLogin } from './expired-login'

/** How each form looked when the app last filled it in. */
const filled = new WeakMap<object, string>()
const noteFilled = (form: object) => filled.set(form, JSON.stringify(form))

/** Whether the form holds anything that the user has typed or chosen. */
export const isTouched = (form: object) => JSON.stringify(form) !== filled.get(form)

/**
 * The fields of a form. When the user must sign in before it can be sent, or when a link closes it, they come back with
 * what he had typed. `of` names the record that the form is about, where the page's address does not. Take `reactive`
 * for passwords and codes, which should not outlive their page.
 */
export function useForm<Fields extends object>(fields: Fields, of: unknown = '') {
  const form = reactive(fields)
  noteFilled(form)
  keepOverLogin(
    `${Object.keys(fields).join()} ${String(of)}`,
    () => (isTouched(form) ? { ...form } : undefined),
    (draft) => Object.assign(form, draft),
    { overLinks: true },
  )
  return form
}

/** Shows a record in the form, unless the user has typed there: a late or repeated response must not undo that. */
export function fillForm<Form extends object>(form: Form, record: Partial<Form>) {
  if (isTouched(form)) return
  Object.assign(form, record)
  noteFilled(form)
}
