import { cardManage, unionPayDevice } from '@/api/one-code-pay'
import { unwrap } from '@/api/request'
import { personalWebPage } from '@/app/links'
import { toPage } from '@/app/navigate'
import { showToast } from '@/platform/dialogs'
import { useNavigation } from './navigation'
import { useSubmit } from './submit'

/** Opens the bank's page on which the card of one-code pay is changed or signed off. */
export function useCardManage() {
  const { isOnTop } = useNavigation()

  return useSubmit(async () => {
    const url = await unwrap(cardManage(unionPayDevice()))
    if (!url) return showToast('打开失败')
    if (isOnTop()) toPage(personalWebPage(url))
  })
}
