import { onMounted, watch } from 'vue'
import { editPassword, setPassword } from '@/api/pay-code'
import { attempt, ReportedError } from '@/api/errors'
import { unwrap } from '@/api/request'
import { loadPaySettings, updatePaySettings } from '@/app/pay-password'
import { useNavigation } from '@/composables/navigation'
import { showToast } from '@/platform/dialogs'
import { closePage, getCurrentPages, navigateTo, pageUrl, replacePage } from '@/platform/pages'
import { isOn } from '@/utils/values'

const SETTINGS = '/pages/gift/set-password/index'
const VERIFICATION = '/pages/gift/set-password/code/index'
const NEW_PASSWORD = '/pages/gift/set-password/password/index'
const CONFIRMATION = '/pages/gift/set-password/confirm-password/index'

interface Flow {
  isFirstSetting: boolean
  /** The first entry of the new password. */
  password?: string
}

/** Exists from a successful verification until its last page closes. It is never stored or put into a URL. */
let flow: Flow | undefined

const flowPages = () =>
  getCurrentPages().filter(({ route }) => [VERIFICATION, NEW_PASSWORD, CONFIRMATION].includes(`/${route}`))

export function endFlow() {
  flow = undefined
}

watch(
  () => flowPages().length,
  (count) => count || endFlow(),
)

/** The member has proved who he is. */
export function startFlow({ isFirstSetting }: Flow) {
  flow = { isFirstSetting }
  navigateTo(NEW_PASSWORD)
}

export function proposePassword(password: string) {
  if (!flow) return
  flow.password = password
  navigateTo(CONFIRMATION)
}

/** Whether the page may show. One that a link has opened out of turn gives way to the verification. */
export function useFlowGuard(needs: 'proof' | 'password') {
  const isInTurn = Boolean(needs === 'proof' ? flow : flow?.password)
  const { replaceWith } = useNavigation()
  onMounted(() => isInTurn || replaceWith(VERIFICATION))
  return isInTurn
}

export const matchesProposal = (password: string) => password === flow?.password

export async function savePassword() {
  if (!flow?.password) return
  const saved = flow
  const { isFirstSetting, password } = flow
  try {
    await unwrap(isFirstSetting ? setPassword({ password }) : editPassword({ password }))
    updatePaySettings({ isActive: '1' })
  } catch (error) {
    if (!isFirstSetting || !(await wasSet(saved, error))) throw error
  }
  endFlow()
  leaveFlow({ isFirstSetting })
}

/**
 * The server may have saved a first password although no answer came. If it refuses because there is one already, the
 * member, who has proved who he is, replaces it at the next try.
 */
async function wasSet(saved: Flow, error: unknown) {
  const settings = await attempt(loadPaySettings())
  if (!isOn(settings?.isActive)) return false
  saved.isFirstSetting = false
  return error instanceof ReportedError && error.code === undefined
}

/** Closes the flow's own pages: on a full stack there are fewer than three. */
function leaveFlow({ isFirstSetting }: Flow) {
  const pages = flowPages()
  const last = pages.pop()
  pages.forEach((page) => closePage(page))
  if (!isFirstSetting) void showToast('密码修改成功', { icon: 'success' })
  if (!last) return
  if (isFirstSetting) replacePage(last, pageUrl(SETTINGS, { success: '1' }))
  else if (!closePage(last)) replacePage(last, SETTINGS)
}
