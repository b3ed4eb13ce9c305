import type { PickerOption } from 'vant'

interface RegionList {
  province_list: Record<string, string>
  city_list: Record<string, string>
  county_list: Record<string, string>
}

/** The six digits of a region begin with those of the region around it. */
const within = (list: Record<string, string>, start: string) =>
  Object.entries(list).filter(([code]) => code.startsWith(start))

const option = (name: string, children?: PickerOption[]): PickerOption => ({
  text: name,
  value: name,
  children,
})

const treeOf = ({ province_list, city_list, county_list }: RegionList) =>
  Object.entries(province_list).map(([province, name]) =>
    option(
      name,
      within(city_list, province.slice(0, 2)).map(([city, cityName]) =>
        option(
          cityName,
          within(county_list, city.slice(0, 4)).map(([, countyName]) => option(countyName)),
        ),
      ),
    ),
  )

let tree: PickerOption[] | undefined

/** All provinces with their cities and districts, by name. Fetched when they are first asked for. */
export async function loadRegions(): Promise<PickerOption[]> {
  tree ??= treeOf((await import('@vant/area-data')).areaList)
  return tree
}
