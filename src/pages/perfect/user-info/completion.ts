import { reactive, ref } from 'vue'
import { currentPhone } from '@/api/account'
import {
  add as updateProfile,
  addInfo as claimBenefits,
  authInfo,
  getWelfare,
  type Benefit,
  type MemberProfile,
} from '@/api/customers'
import { asksForLogin, attempt, isRefusal } from '@/api/errors'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { useForm } from '@/composables/form'
import { checkForm } from '@/composables/form-checks'
import { scheduleLoad } from '@/composables/load-on'
import { useSubmit } from '@/composables/submit'
import { ask, tell } from '@/platform/dialogs'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { chineseDate } from '@/utils/date'
import { listOf } from '@/utils/values'

const FIELDS = ['custName', 'birthDay', 'sex', 'addr'] as const
type Field = (typeof FIELDS)[number]
const SHOWN_BENEFITS = 2

export const isMoney = ({ groupId }: Benefit) => groupId === '01'

/** Money first; otherwise in the server's order. */
export const shownBenefits = (benefits: Benefit[]) =>
  [...benefits.filter(isMoney), ...benefits.filter((each) => !isMoney(each))].slice(0, SHOWN_BENEFITS)

/** Claims the benefits for fields that are on file. After a failure they are claimed again at the next visit. */
async function claim(custId: Id, fields: Field[], mayBeClaimed = false) {
  try {
    await unwrap(claimBenefits({ custId, inviter: fields.join(',') }))
  } catch (error) {
    if (!isRefusal(error)) writeStorage('unclaimedBenefits', { fields, mayBeClaimed: true })
    // An earlier request, whose response was lost, has claimed them already.
    else if (mayBeClaimed && !asksForLogin(error)) removeStorage('unclaimedBenefits')
    throw error
  }
  removeStorage('unclaimedBenefits')
}

/** The member profile of the middle platform: what is on file is locked, and completing the rest earns benefits. */
export function useCompletion() {
  const userAddress = useForm<MemberProfile>({ custName: '', birthDay: '', sex: '', addr: '' })
  const onFile = reactive<Partial<MemberProfile>>({})
  const preferentialList = ref<Benefit[]>([])
  /** The text of the result dialog, once there is one. */
  const msg = ref('')
  let custId: Id | undefined

  /** Loads the customer's record, without overwriting what the user has typed. */
  async function loadCustomer() {
    const customer = await unwrap(authInfo(await currentPhone()))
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
    if (!custId) return tell('会员信息加载失败，请稍后再试')

    const profile = { ...userAddress }
    const isNew = (field: Field) => profile[field] !== onFile[field]
    const { fields: unclaimed = [], mayBeClaimed } = readStorage('unclaimedBenefits') ?? {}
    const completed = FIELDS.filter((field) => isNew(field) || unclaimed.includes(field))
    if (!completed.length) return void (msg.value = '没有可修改的资料')

    const birthday = chineseDate(profile.birthDay)
    if (isNew('birthDay') && !(await ask(`确认生日是${birthday}吗？提交后不可修改`))) return
    if (completed.some(isNew)) {
      // Noted before they are saved: if that response is lost, they would no longer count as new.
      writeStorage('unclaimedBenefits', { fields: completed })
      await unwrap(updateProfile({ custId, ...profile }))
      Object.assign(onFile, profile)
    }
    await claim(custId, completed, mayBeClaimed)
    msg.value = '礼品已经存入您的账户'
  })

  return { userAddress, onFile, preferentialList, msg, busy, userAddressSave }
}
