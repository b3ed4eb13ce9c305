import { ref, shallowRef } from 'vue'
import { ReportedError } from '@/api/errors'
import { getSignRecord, signConfigPage, userSign, type SignRecord, type SignReward } from '@/api/points'
import { unwrap } from '@/api/request'
import { useLoader } from '@/composables/loader'
import { useStep } from '@/composables/step'
import { showToast } from '@/platform/dialogs'
import { targets } from '@/store/targets'
import { readDate } from '@/utils/date'
import { listOf, numberOf } from '@/utils/values'

const SIGN_IN = targets.dailySignIn

/** Whether the member has signed in today, which is possible once a day. */
const isToday = (record?: SignRecord | null) =>
  Boolean(readDate(record?.updateTime)?.isSame(Date.now(), 'day'))

/** The reward is missing if the sign-in was made earlier today, or its response was lost. */
interface SignIn {
  reward?: SignReward
}

const sayDone = () => void showToast('今天签到已完成,请明天再来')

async function sign(): Promise<SignIn> {
  const reward = await unwrap(userSign())
  if (reward) return { reward }
  if (isToday(await unwrap(getSignRecord()))) return {}
  void showToast('没有获得签到积分，今天可能已经签到')
  throw new ReportedError('没有获得签到积分')
}

/** The member's run of daily sign-ins, the rewards by day, and today's sign-in. */
export function useSignIn() {
  /** Stays when the record can't be read after a sign-in: the days of the run don't get lost with the line. */
  const signedDays = ref(0)
  const signRecord = useLoader(() => unwrap(getSignRecord()), {
    about: SIGN_IN,
    onLoaded: ({ continuDays }) => (signedDays.value = numberOf(continuDays)),
  })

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

  const {
    busy,
    unclear,
    submit: signIn,
  } = useStep({
    on: SIGN_IN,
    send: sign,
    /** The record shows whether the member has signed in today, on any phone, but not how many points that has earned. */
    find: async (): Promise<SignIn | undefined> => (isToday(await unwrap(getSignRecord())) ? {} : undefined),
    isFree: true,
    said: '签到成功',
    done({ reward }) {
      if (!reward) return sayDone()
      signConfig.value = reward
      showModal.value = true
      void rewards.reload()
    },
  })

  const getUserSign = () => (isToday(signRecord.data) && !unclear.value ? sayDone() : signIn())

  return {
    signedDays,
    rewards,
    signConfigList,
    signConfig,
    showModal,
    busy,
    unclear,
    getUserSign,
  }
}
