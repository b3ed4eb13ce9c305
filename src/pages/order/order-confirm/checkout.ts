import { computed, nextTick, reactive, ref, shallowRef, watch } from 'vue'
import { userAddressPage } from '@/api/addresses'
import type { UserAddress } from '@/api/records/address'
import type {
  DeliveryRequest,
  GuideAddress,
  OrderRequest,
  PreOrder,
  PricedShop,
} from '@/api/records/checkout'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { shoppingCartCount } from '@/app/cart-badge'
import { fetchAddresses } from '@/components/addresses/removal'
import { isTimeKnown, Mode, offeredModes, timeField, type PickedTime } from '@/components/checkout/delivery'
import { noteOrdered, readHandOver, Source } from '@/components/checkout/hand-over'
import { useEarlierPurchase } from '@/components/checkout/placing'
import { usePricing } from '@/components/checkout/pricing'
import { buyerMessage, useRemarks } from '@/components/checkout/remarks'
import { useOrderSubmit, type SubmitOptions } from '@/components/checkout/submit'
import { hasPosition } from '@/components/map/markers'
import { keepDraft, keepDraftsOverLinks } from '@/composables/drafts'
import { checkForm } from '@/composables/form-checks'
import { useLoader } from '@/composables/loader'
import { useSubmit } from '@/composables/submit'
import { showToast } from '@/platform/dialogs'
import { appEvents } from '@/platform/hub'
import { onShow } from '@/platform/pages'
import { $EventBus, useEvent } from '@/store/event-bus'
import { stepState } from '@/store/steps'
import { isOn, listOf, numberOf } from '@/utils/values'
import {
  goodsFields,
  hasGoods,
  pickUpPointOf,
  relationIdOf,
  shopToRemark,
  targetOf,
  type Entry,
} from './entry'

export type Receiver = Partial<UserAddress> & GuideAddress

type Host = Pick<SubmitOptions, 'way' | 'askPassword' | 'pay'> & { couponId?: Id }

const DEFAULT_ADDRESS = { searchCount: false, current: 1, size: 1, isDefault: '1' }
/** A `distributionMode` with which the server chooses the mode. */
const ANY_MODE = -1

/** The order of the checkout page: its delivery and remarks. The SKU selector shares its pricing and submit. */
export function useCheckout(entry: Entry, { couponId, ...host }: Host) {
  const isRelay = entry.source === Source.Relay
  const isGuided = Boolean(entry.shoppingGuideOrderId)

  const mode = ref<Mode>()
  const address = ref<Receiver>()
  const time = shallowRef<PickedTime>()
  const pointIds = reactive<Record<string, Id | undefined>>({})
  const remarks = useRemarks()

  // A guide's order comes with its customer's address, in the pricing.
  const defaultAddress = useLoader<Receiver>(
    async () => (!isGuided && (await unwrap(userAddressPage(DEFAULT_ADDRESS)))?.records?.[0]) || {},
    { signedInOnly: true, onLoaded: (found) => (address.value ??= found) },
  )

  keepDraftsOverLinks()
  /** Whether the buyer has chosen the address, so that nothing may replace it. */
  let isChosen = false
  /** Whether the address comes with the pricing: that of a guide's customer, until the buyer chooses another. */
  const comesWithPricing = () => isGuided && !isChosen
  /** Whether the chosen address may have been edited or deleted since, in the address list or on another phone. */
  let mayHaveChanged = false
  keepDraft(
    'delivery',
    () => address.value && { mode: mode.value, address: address.value, isChosen, pointIds: { ...pointIds } },
    (draft) => {
      mode.value = draft.mode
      address.value = draft.address
      isChosen = draft.isChosen
      Object.assign(pointIds, draft.pointIds)
      mayHaveChanged = !comesWithPricing()
    },
  )
  const { busy: isCheckingAddress, submit: checkAddress } = useSubmit(async ({ wasRefused = false } = {}) => {
    const records = await fetchAddresses()
    if (!mayHaveChanged) return
    mayHaveChanged = false
    const held = address.value?.id
    const listed = records.find(({ id }) => id === held)
    // A guide's order may go to an address that is in nobody's list. It stays until the buyer chooses another.
    if (!listed && isGuided && !(held && isChosen)) return
    // If the address was deleted on another phone, the buyer must choose where the parcel goes.
    const standIn = wasRefused ? undefined : records.find(({ isDefault }) => isOn(isDefault))
    const found = listed ?? standIn ?? {}
    if (JSON.stringify(found) !== JSON.stringify(address.value)) address.value = found
  })
  onShow(() => mayHaveChanged && checkAddress())
  // Another purchase may have been opened over this one, and an address edited there.
  useEvent($EventBus, 'updateAddress', () => void (mayHaveChanged = true))

  /** The id of the stored purchase. Prizes and the orders of shopping guides have none. */
  const { purchase } = entry
  /** Whether these goods were ordered by another page, or by this one before a restart. */
  const isOrdered = ref(Boolean(entry.isOrdered))
  /** Whether this page has placed the order itself. It is then still needed for the payment. */
  let hasPlaced = false
  onShow(() => {
    if (purchase && !hasPlaced) isOrdered.value = Boolean(readHandOver(purchase).isOrdered)
  })

  const target = targetOf(entry)
  const isFindingOut = useEarlierPurchase(target)
  const pricing = usePricing({
    receiver: () => address.value,
    couponIds: ref(numberOf(couponId) > 0 ? [couponId!] : []),
    purchase: (): OrderRequest | false | undefined =>
      hasGoods(entry) &&
      !isOrdered.value &&
      !isFindingOut.value &&
      address.value && {
        orderType: entry.source,
        distributionMode: mode.value ?? ANY_MODE,
        userAddressId: address.value.id,
        bargainHallId: entry.bargainHallId,
        ...goodsFields(entry),
      },
    obstacle() {
      if (mode.value !== Mode.SameCity) return undefined
      if (!address.value?.id) return '请填写收货地址'
      return hasPosition(address.value) ? undefined : '请先完善当前收货地址的经纬度'
    },
    onPriced: takeDelivery,
  })

  function takeDelivery({ availableDistributionModes, selectDistributionMode, userInfo }: PreOrder) {
    const offered = offeredModes(availableDistributionModes).map(({ value }) => value)
    const priced = [String(selectDistributionMode), mode.value].find((code) => offered.includes(code as Mode))
    mode.value = priced as Mode | undefined
    // The server has chosen none of its modes. The first one is selected a tick later, so that it gets its own pricing.
    if (!priced) void nextTick(() => (mode.value = offered[0]))
    if (comesWithPricing() && priced === Mode.Express) address.value = userInfo ?? {}
  }

  const { choices } = pricing
  // Another address or mode has another freight, so the buyer must agree again to pay it with points.
  watch([mode, address], () => (choices.paysFreightInPoints = undefined), { flush: 'sync' })
  watch(mode, () => (time.value = undefined), { flush: 'sync' })

  const tabs = computed(() => offeredModes(pricing.preOrder?.availableDistributionModes))
  const shops = computed(() => listOf(pricing.preOrder?.shopList))
  const spuType = computed(() => pricing.preOrder?.spuVosCache?.[0]?.spuType)
  const isPickUp = computed(() => mode.value === Mode.PickUp && !isRelay)
  const pointOf = (shop: PricedShop) => pickUpPointOf(shop, pointIds[shop.shopId])

  function deliveryProblem() {
    if (isRelay) return undefined
    if (!tabs.value.length) {
      // Without a delivery the list is empty, or has "-1". A newer store may have modes that this app doesn't know.
      const isNew = listOf(pricing.preOrder?.availableDistributionModes).some((code) => Number(code) > 0)
      return isNew ? '当前版本不支持此配送方式，请更新后购买' : undefined
    }
    if (isPickUp.value) {
      const shop = shops.value.find((each) => !pointOf(each))
      return shop && `请选择${shop.shopName}的提货地址`
    }
    return address.value?.userName || (isGuided && address.value?.nickName) ? undefined : '请选择收货地址'
  }

  const order = useOrderSubmit(pricing, {
    ...host,
    target,
    isUnique: isGuided || Boolean(entry.prizeId),
    remarks,
    async isComplete() {
      if (mayHaveChanged) {
        await checkAddress()
        if (mayHaveChanged) return false
        if (!pricing.isPriced) void showToast('收货地址已更新，请确认后再提交')
      }
      // Each shop has a remark of its own, so the buyer must know whose is missing.
      const shop = shopToRemark(entry, shops.value, remarks)
      if (!checkForm({ failsIf: Boolean(shop), message: `请选择填写备注：${shop?.shopName}` })) return false
      const problem = deliveryProblem()
      if (problem) void showToast(problem)
      return !problem && isTimeKnown(time.value)
    },
    chosen: () => [mode.value, address.value, time.value?.text, pointIds],
    delivery(): DeliveryRequest {
      if (isRelay) return {}
      // A service desk may hand out the goods of several shops.
      const points = shops.value.map((shop) => {
        const { id, shopId } = pointOf(shop) ?? {}
        return [shopId && Number(shopId) ? shopId : shop.shopId, id] as const
      })
      return {
        distributionMode: mode.value ?? Mode.PickUp,
        ...timeField(mode.value, time.value),
        shopTakeAddressIdMap: isPickUp.value ? Object.fromEntries(points) : undefined,
      }
    },
    rereadDelivery() {
      void time.value?.times.reload()
      if (!address.value?.id || comesWithPricing()) return undefined
      mayHaveChanged = true
      return checkAddress({ wasRefused: true })
    },
    fields: (): OrderRequest => ({
      buyerMessage: buyerMessage(
        remarks,
        shops.value.map(({ shopId }) => shopId),
      ),
      relationId: relationIdOf(entry),
    }),
    spuType: () => spuType.value,
    activityId: entry.source === Source.FlashSale ? (entry.shoppingCarItemIds as Id) : undefined,
    onPlaced() {
      hasPlaced = true
      if (purchase) noteOrdered(purchase)
      if (isRelay) appEvents.emit('creatJielongOrder')
      if (entry.source !== Source.Cart) return
      void shoppingCartCount()
      appEvents.emit('cartOrdered')
    },
  })

  function setUserAddress(chosen: UserAddress) {
    mayHaveChanged = false
    isChosen = true
    address.value = chosen
  }

  return reactive({
    isRelay,
    isOrdered: computed(() => isOrdered.value && !isFindingOut.value),
    /** Whether an earlier purchase of the same goods may have been paid. */
    isConfirming: computed(() => isFindingOut.value && stepState(target) === 'confirming'),
    defaultAddress,
    pricing,
    order,
    mode,
    tabs,
    address,
    time,
    shops,
    spuType,
    isPickUp,
    pointIds,
    remarks,
    pointOf,
    setUserAddress,
    watchAddress: () => void (mayHaveChanged = true),
    /** Whether something that the order needs is still loading. */
    isReading: computed(() => isCheckingAddress.value || time.value?.times.state === 'loading'),
  })
}
