import { onMounted } from 'vue'
import { useNavigation } from '@/composables/navigation'
import { createPasswordFlow } from '@/composables/password-flow'
import { showToast } from '@/platform/dialogs'
import { pageUrl } from '@/platform/pages'

const SETTINGS = '/pages/gift/set-password/index'
const VERIFICATION = '/pages/gift/set-password/code/index'

const flow = createPasswordFlow({
  verification: VERIFICATION,
  newPassword: '/pages/gift/set-password/password/index',
  confirmation: '/pages/gift/set-password/confirm-password/index',
})

export const startFlow = flow.start

/** For the flow's later pages. If a link has opened one directly, the verification replaces it. */
export function useFlowStep() {
  const { isInTurn: asksIfInTurn, propose, matches, useSaving } = flow.usePasswordPage()
  const isInTurn = asksIfInTurn()
  const { close, replaceWith } = useNavigation()
  onMounted(() => isInTurn || replaceWith(VERIFICATION))

  const useSavedPassword = () =>
    useSaving((isFirstSetting) => {
      if (!isFirstSetting) void showToast('密码修改成功', { icon: 'success' })
      if (isFirstSetting) replaceWith(pageUrl(SETTINGS, { success: '1' }))
      else close({ orOpen: SETTINGS })
    })

  return { isInTurn, proposePassword: propose, matchesProposal: matches, useSavedPassword }
}
