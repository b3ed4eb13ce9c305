import { beforeEach, expect, test, vi } from 'vitest'
import * as track from '@/analytics/track'
import { globalData } from '@/store/global-data'
import { removeSharerUserCode, saveSharerUserCode } from '@/store/sharer'
import { saveToken, saveUser } from '@/store/user'
import { useBackend } from '../../tests/backend'
import { userAddressDel } from './addresses'
import { batchAdd, defaultAdd, shoppingCartAdd } from './cart'
import { shoppingCartCount } from './cart-count'
import { goodsGet, goodsGetCode } from './goods'
import { orderCancel, payOrder } from './orders'

vi.mock('@/platform/dialogs')

beforeEach(() => {
  removeSharerUserCode()
  globalData.gdtVid = ''
})

test('no id can leave its place in a path', async () => {
  const sent = useBackend()
  for (const id of ['7', 'a/b?c=1', '..', '.']) await userAddressDel(id)
  await orderCancel('1/2')
  expect(sent.map(({ method, url }) => `${method} ${url.pathname}${url.search}`)).toEqual([
    'DELETE /mallapi/useraddress/7',
    'DELETE /mallapi/useraddress/a%2Fb%3Fc%3D1',
    'DELETE /mallapi/useraddress/%252E%252E',
    'DELETE /mallapi/useraddress/%252E',
    'PUT /mallapi/orderinfo/cancel/1%2F2',
  ])
})

test('what a link or a code carries stays one value', async () => {
  const sent = useBackend()
  globalData.gdtVid = 'ad'
  saveSharerUserCode({ sharer_user_code: 'QH1' })
  await goodsGet('5&clickId=x', 'undefined')
  await goodsGetCode('690&type=2')
  expect(sent.map(({ query }) => query)).toEqual([
    { id: '5&clickId=x', skuId: '', customerGoodsId: '', scene: 'QH1', clickId: 'ad' },
    { barCode: '690&type=2', type: '1', clickId: 'ad' },
  ])
})

test('the cart is credited to the sharer and the advert', async () => {
  const sent = useBackend()
  saveSharerUserCode({ sharer_user_code: 'QH1' })
  await shoppingCartAdd({ spuId: 1, skuId: 2, quantity: 1 })
  expect(JSON.parse(sent[0].body!)).toMatchObject({ spuId: 1, sharerUserCode: 'QH1', clickId: '' })
})

test("nobody asks for a guest's cart", async () => {
  const sent = useBackend({ '/mallapi/shoppingcart/count': { code: 0, data: 3 } })
  await expect(shoppingCartCount()).resolves.toBeUndefined()
  expect(sent).toEqual([])

  saveUser({ id: 5 })
  saveToken('token')
  expect(await shoppingCartCount()).toMatchObject({ data: 3 })
})

test('adding a default goods item resolves with the count, under the code that came', async () => {
  const path = '/mallapi/shoppingcart/defaultAdd'
  useBackend({ [path]: { code: 0, data: 4 } })
  expect(await defaultAdd({ spuId: 1 })).toEqual({ code: 0, data: { count: 4 } })
  useBackend({ [path]: { code: 90001, data: 'x' } })
  expect(await defaultAdd({ spuId: 1 })).toMatchObject({ code: 90001 })
})

test('buying an order again reports each goods item', async () => {
  const path = '/mallapi/shoppingcart/batchAdd'
  const report = vi.spyOn(track, 'senGoods').mockImplementation(() => {})
  useBackend({ [path]: { code: 0 } })
  await batchAdd([])
  expect(report).not.toHaveBeenCalled()

  const goodsSpu = {
    id: 1,
    name: '口红',
    estimatedPriceVo: { originalPrice: '10', estimatedPrice: 8, coupon: '2' },
  }
  useBackend({ [path]: { code: 0, data: [{ goodsSku: { id: 2 }, goodsSpu }] } })
  await batchAdd([])
  expect(report).toHaveBeenCalledWith(
    'GoodsAddToCart',
    expect.objectContaining({
      sku_name: '口红-单规格',
      goods_crossed_price: 10,
      goods_strike_price: 8,
      promotion_type_list: ['优惠券'],
    }),
    goodsSpu,
  )
})

test('paying leaves the record of the caller as it is', async () => {
  useBackend()
  const payment = { paymentType: 1, channel: 'QINGHE' }
  await payOrder(payment)
  expect(payment.channel).toBe('QINGHE')
})
