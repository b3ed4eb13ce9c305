import { attempt } from '@/api/errors'
import { autologinApi } from '@/api/login'
import { getPhoneNumber } from '@/api/phone-number'
import { signInCount } from '@/app/session'
import { appConfig } from '@/config/settings'
import { carrier, CLOSED, OTHER_NUMBER, type AuthView } from '@/platform/carrier'
import { holdLoading, showToast, tell } from '@/platform/dialogs'
import { fireAndForget } from '@/platform/native'
import { navigateBack, topPage, type Page } from '@/platform/pages'
import { ownOrigin } from '@/platform/system'
import { encryptNumber } from './number-cipher'
import { askToSignIn, completeSignIn } from './sign-in'

const authView = (): AuthView => ({
  fullScreen: true,
  title: '快速登录',
  backgroundColor: '#ffffff',
  icon: { path: '/static/my/头像.png' },
  phoneNum: { fontSize: 18 },
  slogan: { fontSize: 12 },
  authButton: { title: '本机号码一键登录' },
  otherLoginButton: { visible: true, borderColor: '#c5c5c5', title: '其他号码登录/注册' },
  privacyTerms: {
    defaultCheckBoxState: true,
    prefix: '我已阅读并同意',
    suffix: '并使用本机号码登录',
    fontSize: 12,
    privacyItems: [{ title: '用户服务协议', url: new URL(appConfig.protocolUrl, ownOrigin()).href }],
  },
})

const codeOf = (reason: unknown) => Number((reason as { code?: number | string } | undefined)?.code)

/** Why the phone's number can't be read, and what the user can do about it. */
const PRE_LOGIN_FAILURES: Record<number, () => Promise<unknown>> = {
  20202: () => tell('一键登录请先开启数据流量'),
  30005: () => tell('一键登录请先开启数据流量/检查设备是否支持'),
  5000: () => showToast('取号失败,请检查SIM卡是否停机欠费!'),
  40101: () => showToast('检查是否正常运营商手机卡，重新尝试!!'),
  40201: () => showToast('检查是否正常运营商手机卡，重新尝试!'),
  40301: () => showToast('取号失败,请检查SIM卡是否停机欠费!'),
}

/** The user has left the view, or the carrier didn't confirm the number. */
const LEFT = [CLOSED, 30006]
const READ_MESSAGE = 500

interface Options {
  /** The login page. */
  page: Page
  returnTo: string
  /** The user prefers to type a number. */
  onOtherNumber: () => void
}

/** Signs in with the number of the phone's SIM card, which the carrier confirms. */
export function useOneClickLogin({ page, returnTo, onOtherNumber }: Options) {
  /** Ends the sign-in that runs, as the carrier may never respond to it. */
  let callOff = () => {}

  function closeView() {
    fireAndForget(carrier?.closeAuthView())
    callOff()
  }

  async function handleLogin() {
    if (!carrier) return
    const before = signInCount()
    const calledOff = new Promise<never>((_resolve, reject) => (callOff = () => reject({})))
    try {
      await Promise.race([carrier.preLogin(), calledOff]).finally(holdLoading())
    } catch (reason) {
      await PRE_LOGIN_FAILURES[codeOf(reason)]?.()
      return
    }
    const answer = await Promise.race([carrier.login({ univerifyStyle: authView() }), calledOff]).catch(
      (reason: unknown) => leave(codeOf(reason)),
    )
    const credential = answer?.authResult
    const phone =
      credential &&
      (await Promise.race([getPhoneNumber(credential), calledOff])
        .finally(holdLoading())
        .catch(refused))
    // Whoever closed the view may have signed in by another way meanwhile.
    if (phone && before === signInCount()) await encryptPhone(phone)
  }

  function refused({ errMsg }: { errMsg?: string }) {
    if (!errMsg) return
    void showToast(errMsg)
    setTimeout(closeView, READ_MESSAGE)
  }

  function leave(code: number) {
    if (code === OTHER_NUMBER) {
      closeView()
      onOtherNumber()
    } else if (LEFT.includes(code)) goBack()
  }

  const encryptPhone = (phone: string) => autologin(encryptNumber(phone))

  async function autologin(encryptedData: string) {
    const user = await attempt(askToSignIn(autologinApi({ encryptedData })))
    // Also after a refusal, whose message would lie under the view.
    closeView()
    if (user) completeSignIn(user, { way: 'app一键登录', page, returnTo })
  }

  function goBack() {
    closeView()
    // A notification may have opened its page meanwhile.
    if (topPage.value === page) navigateBack()
  }

  return { handleLogin, closeView }
}
