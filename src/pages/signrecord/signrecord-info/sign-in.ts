import { ref, shallowRef } from 'vue'
import { getSignRecord, signConfigPage, userSign, type SignReward } from '@/api/points'
import { unwrap } from '@/api/request'
import { useLoader } from '@/composables/loader'
import { useSubmit } from '@/composables/submit'
import { showToast } from '@/platform/dialogs'
import { dayjs } from '@/utils/date'
import { listOf } from '@/utils/values'

const today = () => dayjs().format('YYYY-MM-DD')

/** The member's run of daily sign-ins, the rewards by day, and today's sign-in. */
export function useSignIn() {
  const signRecord = useLoader(() => unwrap(getSignRecord()))

  const signConfigList = shallowRef<SignReward[]>([])
  const rewards = useLoader(
    () => unwrap(signConfigPage({ searchCount: false, current: 1, size: 100, ascs: 'sort' })),
    {
      onLoaded: ({ records }) => records?.length && (signConfigList.value = listOf(records)),
    },
  )

  /** The reward of the sign-in that was made on this page. */
  const signConfig = ref<SignReward>()
  const showModal = ref(false)
  /** The day of that sign-in, which the record only contains once it has been reloaded. */
  let signedOn = ''

  const canSign = () => ![signedOn, signRecord.data?.updateTime?.slice(0, 10)].includes(today())

  const { busy, submit: getUserSign } = useSubmit(async () => {
    if (!canSign()) return showToast('今天签到已完成,请明天再来')
    const reward = await unwrap(userSign())
    // Also without a reward: the member may have signed in on another phone.
    void signRecord.reload()
    if (!reward) return showToast('签到失败，请稍后再试')
    signedOn = today()
    signConfig.value = reward
    showModal.value = true
    void rewards.reload()
  })

  return { signRecord, rewards, signConfigList, signConfig, showModal, busy, getUserSign }
}
