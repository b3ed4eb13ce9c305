import type { PickerOption } from 'vant'
import type { PurseAddr, PurseOccupation } from '@/api/wallet'

/* The bank's flat lists as the trees that a picker takes. Each begins with a prompt, whose last code is empty. */

const PROVINCE = '2'
const CITY = '3'
const DISTRICT = '4'

const option = (text = '', value: string | number = '', children?: PickerOption[]): PickerOption => ({
  text,
  value: String(value),
  children,
})

export function regionColumns(rows: PurseAddr[]): PickerOption[] {
  const below = (parent: PurseAddr | undefined, level: string) =>
    rows.filter(
      (row) =>
        String(row.addr_level) === level &&
        (!parent || String(row.parent_addr_code) === String(parent.addr_code)),
    )
  /** A city without districts, such as 东莞, stands for its only one. */
  const districtsOf = (city: PurseAddr) => {
    const districts = below(city, DISTRICT)
    return districts.length ? districts : [city]
  }
  const provinces = below(undefined, PROVINCE).map((province) =>
    option(
      province.addr_name,
      province.addr_code,
      below(province, CITY).map((city) =>
        option(
          city.addr_name,
          city.addr_code,
          districtsOf(city).map((district) => option(district.addr_name, district.addr_code)),
        ),
      ),
    ),
  )
  return [option('请选择省', 0, [option('请选择市', 0, [option('请选择区')])]), ...provinces]
}

const CATEGORY = '0'
const MIDDLE_CLASS = '1'

export function occupationColumns(rows: PurseOccupation[]): PickerOption[] {
  const ofType = (type: string) => rows.filter((row) => String(row.type) === type)
  const categories = ofType(CATEGORY).map((category) =>
    option(
      category.occupation,
      category.oct_id,
      ofType(MIDDLE_CLASS)
        .filter(({ parent_oct_id }) => String(parent_oct_id) === String(category.oct_id))
        .map((job) => option(job.occupation, job.oct_id)),
    ),
  )
  return [option('请选择大类职业', 0, [option('请选择中类职业')]), ...categories]
}
