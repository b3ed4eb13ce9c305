import { reactive, ref } from 'vue'
import {
  add as updateProfile,
  addInfo as claimBenefits,
  authInfo,
  getWelfare,
  type Benefit,
  type MemberProfile,
} from '@/api/customers'
import { attempt } from '@/api/errors'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { keepOverLogin } from '@/composables/expired-login'
import { useForm } from '@/composables/form'
import { checkForm } from '@/composables/form-checks'
import { scheduleLoad } from '@/composables/load-on'
import { useSubmit } from '@/composables/submit'
import { ask, tell } from '@/platform/dialogs'
import { getUserInfo } from '@/store/user'
import { chineseDate } from '@/utils/date'
import { listOf } from '@/utils/values'

const FIELDS = ['custName', 'birthDay', 'sex', 'addr'] as const
const SHOWN_BENEFITS = 2

export const isMoney = ({ groupId }: Benefit) => groupId === '01'

/** Money first; otherwise in the server's order. */
export const shownBenefits = (benefits: Benefit[]) =>
  [...benefits.filter(isMoney), ...benefits.filter((each) => !isMoney(each))].slice(0, SHOWN_BENEFITS)

/** The member profile of the middle platform: what is on file is locked, and completing the rest earns benefits. */
export function useCompletion() {
  const userAddress = useForm<MemberProfile>({ custName: '', birthDay: '', sex: '', addr: '' })
  const onFile = reactive<Partial<MemberProfile>>({})
  const preferentialList = ref<Benefit[]>([])
  /** The text of the result dialog, once there is one. */
  const msg = ref('')
  let custId: Id | undefined
  /** Fields that are on file, but have not earned their benefits yet. */
  let unclaimed: (typeof FIELDS)[number][] = []
  keepOverLogin(
    'unclaimed',
    () => (unclaimed.length ? unclaimed : undefined),
    (fields) => (unclaimed = fields),
  )

  /** What has been typed into the other fields stays. */
  async function loadCustomer() {
    const customer = await unwrap(authInfo(getUserInfo()?.phone))
    custId = customer?.custId
    for (const field of FIELDS) {
      const value = customer?.custmbmer?.[field]
      if (value) userAddress[field] = onFile[field] = value
    }
    return customer
  }

  async function start() {
    const customer = await loadCustomer()
    if (!custId || !customer?.custmbmer) return
    const benefits = await unwrap(getWelfare({ inviter: customer.custType, custId }))
    preferentialList.value = shownBenefits(listOf(benefits))
  }
  scheduleLoad(() => attempt(start()), { signedInOnly: true })

  const { busy, submit: userAddressSave } = useSubmit(async () => {
    const isComplete = checkForm(
      { failsIf: !userAddress.custName, message: '请输入姓名!' },
      { failsIf: !userAddress.sex, message: '请选择性别!' },
      { failsIf: !userAddress.birthDay, message: '请选择出生年月日!' },
      { failsIf: !userAddress.addr, message: '请填写详细地址!' },
    )
    if (!isComplete) return
    if (!custId) await loadCustomer()
    if (!custId) return tell('会员信息获取失败，请稍后再试')

    const profile = { ...userAddress }
    const completed = FIELDS.filter((field) => profile[field] !== onFile[field] || unclaimed.includes(field))
    const birthday = chineseDate(profile.birthDay)
    if (completed.includes('birthDay') && !(await ask(`确认生日是${birthday}吗？提交后不可修改`))) return
    if (completed.length) {
      await unwrap(updateProfile({ custId, ...profile }))
      Object.assign(onFile, profile)
      unclaimed = completed
      await unwrap(claimBenefits({ custId, inviter: completed.join(',') }))
      unclaimed = []
    }
    msg.value = completed.length ? '礼品已经存入您的账户' : '没有可修改的资料'
  })

  return { userAddress, onFile, preferentialList, msg, busy, userAddressSave }
}
