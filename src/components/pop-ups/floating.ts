import type { FloatingButton } from '@/api/records/design'
import { store } from '@/store/store'
import { rpx } from '@/utils/device'
import { imgUrl } from '@/utils/pictures'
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

/** Design pixels. */
const SMALL = 80
const NEAR = 20

/** Only a small picture at the edge may be half hidden. A large one would be cut off, others would cover something. */
export function isSmallAtEdge({ width, rightSpacing }: FloatingButton) {
  const distance = numberOf(rightSpacing)
  return numberOf(width) <= SMALL && distance > 0 && distance <= NEAR
}

/** The message button takes its size and side from the customer-service button, where the page has one. */
export function messageButtonOf(service: FloatingButton | undefined): FloatingButton {
  const { width, height, rightSpacing }: FloatingButton = service ?? { rightSpacing: 10 }
  const right = numberOf(rightSpacing) > 0 ? numberOf(rightSpacing) + 2 : 0
  return { imageUrl: imgUrl('live/home/message.gif'), width, height, rightSpacing: right, bottomSpacing: 20 }
}
