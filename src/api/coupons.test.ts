import { beforeEach, expect, test, vi } from 'vitest'
import * as track from '@/analytics/track'
import { showModal } from '@/platform/dialogs'
import { saveUser } from '@/store/user'
import { useBackend } from '../../tests/backend'
import { eventually } from '../../tests/eventually'
import { couponUserSave, getCouponInfo } from './coupons'
import * as offlineCoupons from './offline-coupons'
import { getActiveDetails, getEvtscdList, getTypeDetail, submitInfo } from './store-coupons'

vi.mock('@/platform/dialogs')

const events: [string, Record<string, unknown>][] = []
const names = () => events.map(([name]) => name)

beforeEach(() => {
  vi.clearAllMocks()
  events.length = 0
  vi.spyOn(track, 'senTrack').mockImplementation((name, properties) => void events.push([name, properties]))
  saveUser({ id: 5, erpCid: 7, erpCustType: '102', phone: '13800138000' })
})

const coupon = { id: 88, name: '满减券', suitType: 4, premiseAmount: '599', reduceAmount: '0', discount: 9 }
const COUPON = '/mallapi/couponinfo/88'
const RECEIVE = '/mallapi/couponuser'

test('a received coupon is reported; code "0" is a success', async () => {
  useBackend({ [RECEIVE]: { code: '0', data: coupon } })
  await couponUserSave({ couponId: 88 })
  const described = { coupon_use_method: '指定商品可用', coupon_amount: 9, coupon_threshold_amount: '599' }
  expect(events).toEqual([
    ['CouponReceive', expect.objectContaining({ ...described, is_success: true, fail_reason: '' })],
  ])
})

test('a refused coupon rejects at once and is reported when it has been looked up', async () => {
  const refused = { code: 1, msg: '已领完' }
  useBackend({ [RECEIVE]: refused, [COUPON]: { code: 0, data: coupon } })
  await expect(couponUserSave({ couponId: 88 })).rejects.toThrow('已领完')
  await eventually(() => expect(names()).toEqual(['CouponReceive']))
  expect(events[0][1]).toMatchObject({ is_success: false, fail_reason: '已领完' })

  // If the look-up fails too, nothing is reported.
  useBackend({ [RECEIVE]: refused, [COUPON]: new Error('offline') })
  await expect(couponUserSave({ couponId: 88 })).rejects.toThrow('已领完')
  expect(showModal).toHaveBeenCalledTimes(2)

  await expect(couponUserSave({ couponId: 88 }, { quiet: true })).rejects.toThrow('已领完')
  expect(showModal).toHaveBeenCalledTimes(2)
  expect(names()).toHaveLength(1)
})

test('looking at a coupon counts unless told otherwise', async () => {
  useBackend({ [COUPON]: { code: 0, data: coupon } })
  await getCouponInfo(88, { track: false })
  await getCouponInfo(88)
  expect(names()).toEqual(['CouponDetailPageView'])
})

const event = { typeId: 3, typeName: '停车券', eventTypeCode: '5', points: '10', cash: 2.5, condAmount: -1 }
const ACTIVITY = '/vrm-activity-api/rest'
/** The activity service: its submit responds as given, its details always. */
const activityService = (submit: object) => ({
  [ACTIVITY]: ({ query }: { query: Record<string, string> }) =>
    query.method.endsWith('submit') ? submit : { code: 0, data: event },
})

test.each([
  ['submitInfo', submitInfo, { code: 0 }, true, ['CouponDetailPageView', 'CouponReceive']],
  ['submitInfo', submitInfo, { code: 90001 }, false, ['CouponDetailPageView', 'CouponReceive']],
  ['the offline submitInfo', offlineCoupons.submitInfo, { code: 0 }, true, ['CouponReceive']],
  [
    'the offline submitInfo',
    offlineCoupons.submitInfo,
    { code: 1, msg: '已抢光' },
    false,
    ['CouponDetailPageView', 'CouponReceive'],
  ],
])('%s reports the outcome of %j', async (_name, submit, response, is_success, reported) => {
  const sent = useBackend(activityService(response))
  await submit({ eventId: 9, num: 2 }).catch(() => {})
  await eventually(() => expect(names()).toEqual(reported))
  expect(events.at(-1)![1]).toMatchObject({
    is_success,
    coupon_buy_number: 2,
    coupon_buy_method: '人民币+积分',
    coupon_buy_integral: 20,
    coupon_buy_amount: 5,
    coupon_threshold_amount: 0,
  })
  expect(JSON.parse(sent[0].body!)).toEqual({
    channel: 'APP',
    custId: 7,
    mobile: '13800138000',
    num: 2,
    amount: 0,
    points: 0,
    eventId: 9,
  })
})

test("callers may ask for another member's activities, never for their coupons", async () => {
  const sent = useBackend()
  await getTypeDetail({ custId: 8, pageNo: 1 })
  await getActiveDetails({ eventId: 1, channel: 'TENANT' })
  await getEvtscdList({ custId: 8, channel: 'TENANT' })
  await getEvtscdList({ status: '03' })
  expect(sent.map(({ body }) => JSON.parse(body!))).toEqual([
    { channel: 'APP', custId: 8, custType: '102', pageSize: 10, pageNo: 1 },
    { channel: 'TENANT', custId: 7, eventId: 1 },
    { channel: 'APP', custId: 7, entId: '0', status: '01,02,05' },
    { channel: 'APP', custId: 7, entId: '0', status: '03' },
  ])
})
