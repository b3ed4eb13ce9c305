import { getWxTemplate, TemplateType } from '@/api/messages'
import { unwrap } from '@/api/request'
import { ALWAYS_PUSHED, openLink, returnUrlOf } from '@/app/goto-page'
import { showToast } from '@/platform/dialogs'
import { navigateTo, pageUrl, type PageUrl } from '@/platform/pages'
import { isUserLogin } from '@/utils/login'
import { useNavigation } from './navigation'
import { useSubmit } from './submit'

/** Before these pages open, the user is asked to subscribe to their message templates. */
const TEMPLATES: Partial<Record<string, TemplateType>> = {
  '/pages/signrecord/signrecord-info/index': TemplateType.SignIn,
  '/pages/coupon/coupon-user-list/index': TemplateType.Coupons,
  '/pages/gift/gift-card/index': TemplateType.GiftCards,
  '/pages/distribution/distribution-center/index': TemplateType.Distribution,
}

/** Whether the user may go on to the URL now. A guest is sent to sign in, and arrives at `reUrl` afterwards. */
function passesGate(url: string | undefined, reUrl = url): url is string {
  if (!url) void showToast('开发中，敬请期待')
  else if (!isUserLogin()) navigateTo(pageUrl('/pages/login/index', { reUrl }))
  else return true
  return false
}

/** Opens what needs a signed-in user. */
export function useLoginGate() {
  const { isOnTop } = useNavigation()

  /** Requests the templates, then opens the URL unless the user has gone elsewhere meanwhile. */
  const { submit: openAfterTemplates } = useSubmit(async (type: TemplateType, urlOf: () => PageUrl) => {
    await unwrap(getWxTemplate({ type }))
    const url = urlOf()
    if (isOnTop() && passesGate(url)) navigateTo(url)
  })

  /** For the app's own pages. */
  function checkLogin(url?: PageUrl) {
    if (!passesGate(url)) return
    const type = TEMPLATES[url]
    if (type) void openAfterTemplates(type, () => url)
    else navigateTo(url)
  }

  /** For links from the server, which may lead anywhere. */
  function openGatedLink(link?: string) {
    if (!passesGate(link, link && returnUrlOf(link))) return
    if (link in TEMPLATES) checkLogin(link as PageUrl)
    else openLink(link, ALWAYS_PUSHED)
  }

  return { checkLogin, openAfterTemplates, openGatedLink }
}
