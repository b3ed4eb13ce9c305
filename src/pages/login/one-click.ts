import { attempt } from '@/api/errors'
import { autologinApi } from '@/api/login'
import { getPhoneNumber } from '@/api/phone-number'
import { unwrap } from '@/api/request'
import { appConfig } from '@/config/settings'
import { carrier, CLOSED, OTHER_NUMBER, type AuthView } from '@/platform/carrier'
import { showToast, tell } from '@/platform/dialogs'
import { fireAndForget } from '@/platform/native'
import { navigateBack, topPage, type Page } from '@/platform/pages'
import { ownOrigin } from '@/platform/system'
import { encryptNumber } from './number-cipher'
import { completeSignIn } from './sign-in'

const authView = (): AuthView => ({
  fullScreen: true,
  title: '快速登录',
  backgroundColor: '#ffffff',
  icon: '/static/my/头像.png',
  phoneNum: { fontSize: 18 },
  slogan: { fontSize: 12 },
  authButton: { title: '本机号码一键登录' },
  otherLoginButton: { visible: true, bordered: true, title: '其他号码登录/注册' },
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

/** The user has left the view, or the view has timed out. */
const LEFT = [CLOSED, 30006]
const READ_MESSAGE = 500

const closeView = () => fireAndForget(carrier.closeAuthView())

function refused({ errMsg }: { errMsg: string }) {
  void showToast(errMsg)
  setTimeout(closeView, READ_MESSAGE)
}

interface Options {
  /** The login page. */
  page: Page
  returnTo: string
  /** The user prefers to type a number. */
  onOtherNumber: () => void
}

/** Signs in with the number of the phone's SIM card, which the carrier confirms. */
export function useOneClickLogin({ page, returnTo, onOtherNumber }: Options) {
  async function handleLogin() {
    try {
      await carrier.preLogin()
    } catch (reason) {
      await PRE_LOGIN_FAILURES[codeOf(reason)]?.()
      return
    }
    // If the sign-in fails, the view stays open, and the user can try again or leave.
    while (!(await signIn()));
  }

  /** Handles one action in the carrier's view; true when the flow is over. */
  async function signIn(): Promise<boolean> {
    const credential = await carrier.login(authView()).catch((reason: unknown) => leave(codeOf(reason)))
    if (!credential) return true
    const phone = await getPhoneNumber(credential).catch(refused)
    return phone ? encryptPhone(phone) : true
  }

  function leave(code: number) {
    if (code === OTHER_NUMBER) {
      closeView()
      onOtherNumber()
    } else if (LEFT.includes(code)) goBack()
  }

  const encryptPhone = (phone: string) => autologin(encryptNumber(phone))

  async function autologin(encryptedData: string): Promise<boolean> {
    const user = await attempt(unwrap(autologinApi({ encryptedData })))
    if (!user) return false
    closeView()
    completeSignIn(user, { way: 'app一键登录', page, returnTo })
    return true
  }

  function goBack() {
    closeView()
    // A notification may have opened its page meanwhile.
    if (topPage.value === page) navigateBack()
  }

  return { handleLogin }
}
