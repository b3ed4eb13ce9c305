import { computed, onScopeDispose, ref } from 'vue'
import { getPhoneCode as requestCode, type PhoneCodeQuery } from '@/api/account'
import { attempt } from '@/api/errors'
import { unwrap } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import { validateMobile } from '@/utils/validate'

const SECOND = 1000
const WAIT = 60

interface PhoneCodeOptions extends Pick<PhoneCodeQuery, 'codeSize'> {
  /** The control's text while a code may be sent. */
  label?: string
  /** Milliseconds that the toast after sending stays. */
  toastDuration?: number
  /** The number was not typed on this page, so it isn't checked here; the server reports what is wrong with it. */
  isGiven?: boolean
}

/** The seconds until the next SMS code may be sent. */
export function useResendWait() {
  const secondsLeft = ref(0)
  let timer: ReturnType<typeof setInterval> | undefined

  function startWait() {
    // The clock counts, as the phone stops timers while the user reads the message in another app. Each tick counts
    // too, as the clock may be set back.
    const end = Date.now() + WAIT * SECOND
    secondsLeft.value = WAIT
    clearInterval(timer)
    timer = setInterval(() => {
      secondsLeft.value = Math.max(
        0,
        Math.min(secondsLeft.value - 1, Math.round((end - Date.now()) / SECOND)),
      )
      if (!secondsLeft.value) clearInterval(timer)
    }, SECOND)
  }

  onScopeDispose(() => clearInterval(timer))

  return { secondsLeft, startWait }
}

/** Has a code sent to the phone; rejects when none went out. */
export type SendCode = (phone: string) => Promise<unknown>

/**
 * The control beside an SMS code's field: sends a code, then counts down until the next one may be sent. A function in
 * place of the type sends codes that are not the mall's.
 */
export function usePhoneCode(
  type: PhoneCodeQuery['type'] | SendCode,
  phoneOf: () => string,
  { label = '发送验证码', toastDuration = 3000, isGiven = false, ...query }: PhoneCodeOptions = {},
) {
  const send: SendCode =
    typeof type === 'function' ? type : (phone) => unwrap(requestCode({ type, phone, ...query }))
  const { secondsLeft: msgTime, startWait } = useResendWait()
  const isSending = ref(false)
  /** A code is being sent, or was sent a moment ago. */
  const msgKey = computed(() => isSending.value || msgTime.value > 0)
  const msgText = computed(() => (msgTime.value ? `${msgTime.value}秒后可重发` : label))

  async function getPhoneCode() {
    if (msgKey.value) return
    const phone = phoneOf()
    if (!isGiven && !validateMobile(phone)) return showToast('请输入正确的手机号码', { duration: 3000 })
    isSending.value = true
    const isSent = await attempt(send(phone).then(() => true))
    isSending.value = false
    if (!isSent) return
    void showToast('验证码发送成功', { duration: toastDuration })
    startWait()
  }

  return { msgText, msgKey, getPhoneCode }
}
