import { showToast } from '@/platform/dialogs'

/** Tells that a field has cut off the end of what was entered: a name or a door's number would be saved without it. */
function tellIfCut(event: Event) {
  const { type, isComposing, data } = event as InputEvent
  const { value, selectionStart, selectionEnd, maxLength } = event.target as HTMLInputElement
  if (isComposing || !data) return
  const room = maxLength - value.length + selectionEnd! - selectionStart!
  // What an input method has composed is in the field by now, or was left out.
  const isCut = type === 'compositionend' ? room < 0 || (!room && !value.includes(data)) : data.length > room
  if (isCut) void showToast(`最多${maxLength}个字，请检查结尾`)
}

/** Listeners for a field with a `maxlength`. */
export const tellCut = { beforeinput: tellIfCut, compositionend: tellIfCut }
