import type { FloatingButton } from '@/api/records/design'
import { store } from '@/store/store'
import { rpx } from '@/utils/device'
import { designed, px, sizeOf } from '@/utils/spacing'
import { numberOf } from '@/utils/values'

const fromBottom = (length: number | string | undefined) => rpx(numberOf(length) * (store.isPhone ? 2 : 1.3))

/** Where a floating picture stands. A spacing that is not above 0 leaves that side unset. */
export const placeOf = (button: FloatingButton, fallbackSize?: string) => ({
  width: sizeOf(button.width, designed) ?? fallbackSize,
  height: sizeOf(button.height, designed) ?? fallbackSize,
  right: sizeOf(button.rightSpacing, px),
  top: sizeOf(button.topSpacing, (top) => px(numberOf(top) + store.CustomBar)),
  bottom: sizeOf(button.bottomSpacing, fromBottom),
})

const DEFAULT_SERVICE = { width: 44, height: 44, rightSpacing: 10 }

/** The message button takes its size and side from the customer-service button. */
export function messagePlaceOf(service: FloatingButton | undefined) {
  const { width, height, rightSpacing } = service ?? DEFAULT_SERVICE
  const right = numberOf(rightSpacing) > 0 ? numberOf(rightSpacing) + 2 : 0
  return placeOf({ width, height, rightSpacing: right, bottomSpacing: 20 }, designed(DEFAULT_SERVICE.width))
}
