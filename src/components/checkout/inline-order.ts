import type { DeliveryRequest } from '@/api/records/checkout'
import { isElectronic, isGiftCard, SpuType, type GoodsSpu } from '@/api/records/goods'
import { hasPosition } from '@/components/map/markers'
import { Mode, type DeliveredGoods, type DeliveryChoice } from './delivery'
import { Source } from './hand-over'

const SOURCES: Record<number, Source | undefined> = {
  [SpuType.PointsGoods]: Source.Points,
  [SpuType.PointsCoupon]: Source.Exchange,
  [SpuType.GiftCard]: Source.CardList,
}

export const orderTypeOf = ({ spuType, newCustomerGoods }: GoodsSpu) =>
  newCustomerGoods ? Source.NewCustomer : (SOURCES[Number(spuType)] ?? Source.BuyNow)

export const isElectronicCard = (goods: DeliveredGoods) => isGiftCard(goods) && isElectronic(goods)

/** The delivery as a pricing takes it; undefined until the chooser knows the address. */
export function pricedDelivery(goods: DeliveredGoods, choice?: DeliveryChoice): DeliveryRequest | undefined {
  if (isElectronicCard(goods)) return { distributionMode: '-1' }
  if (!choice?.address) return undefined
  const { distributionMode, address } = choice
  if (distributionMode !== Mode.PickUp) return { distributionMode, userAddressId: address.id ?? '' }
  const shopId = address.shopId ?? goods.shopId
  return {
    distributionMode,
    shopTakeAddressIdMap: address.id && shopId && Number(shopId) ? { [shopId]: address.id } : undefined,
  }
}

/** What the buyer must still choose before the goods can be delivered. `positionFor`: the modes that go by position. */
export function deliveryProblem(
  goods: DeliveredGoods,
  choice?: DeliveryChoice,
  { positionFor = [Mode.Express, Mode.SameCity] } = {},
) {
  if (isElectronicCard(goods)) return undefined
  if (!choice) return '请选择收货方式'
  const { distributionMode, address } = choice
  if (distributionMode === Mode.PickUp) return address?.id ? undefined : '请先选择自提地址'
  if (!address?.id) return '请填写收货地址'
  return !positionFor.includes(distributionMode) || hasPosition(address)
    ? undefined
    : '请先完善当前收货地址的经纬度'
}
