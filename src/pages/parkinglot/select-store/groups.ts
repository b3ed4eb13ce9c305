import type { ParkStore } from '@/api/parking'

export interface CityGroup {
  name: string
  subCategoryList: ParkStore[]
}

/** Cities in the order in which they first appear. */
export const groupByCity = (stores: ParkStore[]): CityGroup[] =>
  [...new Set(stores.map(({ cityName }) => cityName))].map((city) => ({
    name: city || '其他',
    subCategoryList: stores.filter(({ cityName }) => cityName === city),
  }))
