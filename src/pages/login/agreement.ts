import { ref } from 'vue'
import { startPush } from '@/app/push'
import { checkForm } from '@/composables/form-checks'
import { staysBelow } from '@/platform/pages'
import { readStorage, writeStorage } from '@/platform/storage'

/** The user's consent to the agreement. Without it, no form of the sign-in page is sent. */
export function useAgreement() {
  const checkedRead = ref(false)
  const missed = ref(0)
  // When the user has read the agreement and comes back, the typed text is still there.
  staysBelow()

  function handleChangeRead() {
    checkedRead.value = !checkedRead.value
    if (readStorage('push_status') === false) return
    startPush()
    writeStorage('push_status', true)
  }

  const hasAgreed = () => checkForm(notAgreed())
  const notAgreed = () => ({ failsIf: !checkedRead.value, message: '请先勾选用户协议', missed })

  return { checkedRead, missed, handleChangeRead, hasAgreed, notAgreed }
}
