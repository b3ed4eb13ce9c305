import { getGiftList } from '@/api/account'
import { attempt } from '@/api/errors'
import { succeeded } from '@/api/parts'
import { withQuery } from '@/platform/pages'
import { globalData } from '@/store/global-data'

/** The URL of the page with a new customer's registration gift, if they get one. */
export async function fetchGiftUrl() {
  const response = await attempt(getGiftList({ sceneCode: globalData.sf, eventType: 'REGISTER' }))
  const gift = succeeded(response) ? response.data?.[0] : undefined
  return gift && withQuery('/pages/new-custom/corSpring/corSpring', { gift: JSON.stringify(gift) })
}
