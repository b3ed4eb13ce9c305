import type { BrandMembership } from '@/api/shops'
import { appConfig } from '@/config/settings'
import { showModal } from '@/platform/dialogs'
import { validateMobile } from '@/utils/validate'

/** A fixed picture of the member tab. */
export const memberPicture = (path: string) => appConfig.bucketUrl + path

/** Whether the phone may be sent. If not, a dialog says why. */
export function checkPhone(phone: string) {
  if (validateMobile(phone)) return true
  void showModal({ content: phone ? '手机号格式错误' : '手机号不能为空' })
  return false
}

/** The brand's names for its card; the English one only when it says something else. */
export function brandNames(brand: BrandMembership['brand']) {
  const name = brand?.name ?? ''
  const nameEn = brand?.nameEn ?? ''
  return [name, nameEn.toLowerCase() === name.toLowerCase() ? '' : nameEn].filter(Boolean)
}
