import { ref, shallowRef } from 'vue'
import { ReportedError } from '@/api/errors'
import { getSignRecord, signConfigPage, userSign, type SignRecord, type SignReward } from '@/api/points'
import { unwrap } from '@/api/request'
import { useLoader } from '@/composables/loader'
import { useStep } from '@/composables/step'
import { showToast } from '@/platform/dialogs'
import { dayjs } from '@/utils/date'
import { listOf } from '@/utils/values'

const SIGN_IN = 'daily-sign-in'

const isToday = (record?: SignRecord | null) =>
  record?.updateTime?.slice(0, 10) === dayjs().format('YYYY-MM-DD')
const sayDone = () => showToast('今天签到已完成,请明天再来')

/** The record tells whether the member has signed in today, but not for how many points. */
const findSignIn = async () => (isToday(await unwrap(getSignRecord())) ? { reward: undefined } : undefined)

async function sign(): Promise<{ reward?: SignReward }> {
  const reward = await unwrap(userSign())
  if (reward) return { reward }
  const earlier = await findSignIn()
  if (earlier) return earlier
  void showToast('签到失败，请稍后再试')
  throw new ReportedError('签到失败')
}

/** The member's run of daily sign-ins, the rewards by day, and today's sign-in. */
export function useSignIn() {
  const signRecord = useLoader(() => unwrap(getSignRecord()), { about: SIGN_IN })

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

  const { busy, unclear, submit } = useStep({
    on: SIGN_IN,
    send: sign,
    find: findSignIn,
    said: '签到成功',
    done({ reward }) {
      if (!reward) return void sayDone()
      signConfig.value = reward
      showModal.value = true
      void rewards.reload()
    },
  })

  return {
    signRecord,
    rewards,
    signConfigList,
    signConfig,
    showModal,
    busy,
    unclear,
    getUserSign: () => (isToday(signRecord.data) ? sayDone() : submit()),
  }
}
