import { attempt } from '@/api/errors'
import { getstorelist } from '@/api/parking'
import { unwrap } from '@/api/request'
import { toPage } from '@/app/navigate'
import { listOf } from '@/utils/values'

/** The picture of a store's tariff, for pages that were opened without one. */
export async function tariffOf(store?: string) {
  const stores = listOf(await attempt(unwrap(getstorelist())))
  return stores.find((each) => String(each.store) === store)?.parkFeePic
}

/** Those that came with a fee. Their URLs may differ from the ones in the list of stores. */
export const tariffsOfFees = new Set<string | undefined>()

/** The picture, if it really is a store's tariff. A link could contain any other, such as a payment code. */
export async function knownTariff(picture: string) {
  if (tariffsOfFees.has(picture)) return picture
  const stores = listOf(await unwrap(getstorelist()))
  return stores.some(({ parkFeePic }) => parkFeePic === picture) ? picture : undefined
}

export const openTariff = (img?: string) =>
  toPage('/pages/parkinglot/charging-standard/charging-standard', { query: { img } })
