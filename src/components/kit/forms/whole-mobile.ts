import { mobileOf, validateMobile } from '@/utils/validate'

/**
 * A whole mobile number that is pasted, or offered by the keyboard, takes the place of what the field holds. It may have
 * gaps and a country code, with which a field of eleven characters would cut off its end. Anything else, such as a part
 * of a number, is entered as usual.
 */
function take(event: Event) {
  // What an input method still composes can't be replaced. It comes again when it is done.
  if ((event as InputEvent).isComposing) return
  const field = event.target as HTMLInputElement
  const text = event.type === 'input' ? field.value : (event as InputEvent).data
  const number = mobileOf(text ?? '')
  if (!validateMobile(number)) return
  event.preventDefault()
  if (field.value === number) return
  field.value = number
  field.dispatchEvent(new Event('input'))
}

/**
 * Listeners for a field. The phone's autofill only comes with `input`. What an iPhone's keyboard offers is whole only in
 * `textInput`, and what an input method has composed in `compositionend`: later events have it cut to the field's length.
 */
export const wholeMobile = { textInput: take, beforeinput: take, compositionend: take, input: take }
