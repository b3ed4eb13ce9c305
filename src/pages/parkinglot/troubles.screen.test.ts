import type { Page } from 'playwright-core'
import type { DemoStore } from '@demo/store'
import { choose, pay, tap, top } from '../../../tests/steps'
import { playTroubles, type CostlyStep } from '../../../tests/troubles'

const feeOf = (plate: string) =>
  `/pages/parkinglot/parkingrate/parkingrate?custId=1&store=201&isETC=1&carNumber=${encodeURIComponent(plate)}`

const charges = ({ state: { parking, members } }: DemoStore) => parking.chargesOf(members.first)
const chargesOf = (plate: string, states: string) => (store: DemoStore) =>
  charges(store).filter(({ plateNo, status }) => plateNo === plate && states.includes(status)).length

const sheet = (page: Page) => top(page).getByRole('dialog', { name: '停车缴费' })

async function openSheet(page: Page, button: string | RegExp) {
  if (!(await sheet(page).isVisible())) await tap(page, button)
  await sheet(page).getByRole('button', { name: '立即支付' }).tap()
}

const LEFT_TO_ETC = '9003'
const PLATE = '浙A8F62K'

/** An order that ETC will pay at the exit. */
function leaveToEtc({ state: { parking, members } }: DemoStore) {
  const car = parking.findCar('201', PLATE)
  const order = { ...parking.get(members.first, '9002'), orderId: LEFT_TO_ETC, plateNo: PLATE, car }
  parking.record({ ...order, status: 'E', isEtc: true })
}
const takenBack = (store: DemoStore) =>
  Number(charges(store).find(({ orderId }) => orderId === LEFT_TO_ETC)?.status === 'C')

const takeBack: Omit<CostlyStep, 'at' | 'send'> = {
  books: leaveToEtc,
  endpoint: 'charge.cancel',
  effects: takenBack,
  // The fee page, to pay by phone.
  says: '去支付',
  skips: ['late money'],
}

playTroubles({
  付停车费: {
    at: feeOf('浙A1C777'),
    send: (page) => openSheet(page, '去支付'),
    finish: pay,
    endpoint: 'charge.submit',
    effects: chargesOf('浙A1C777', 'NY'),
    says: /支付成功|支付结果确认中|未支付的停车订单|新订单|已缴费/,
    tells: '支付成功',
  },
  付停车订单: {
    at: '/pages/parkinglot/fee-detail/fee-detail?item=9002',
    send: (page) => openSheet(page, '立即支付'),
    finish: pay,
    endpoint: 'charge.payorder',
    effects: ({ state: { cashier } }) => cashier.taken.length,
    says: /支付成功|支付结果确认中|在线支付/,
    tells: '支付成功',
    keeps: ['late money'],
  },
  付东门停车费: {
    at: '/pages/parkinglot/eastgate/parkingrate?scene=orderNo%3D20260001',
    send: (page) => openSheet(page, /^确定支付/),
    finish: pay,
    endpoint: 'payOrder-zt',
    effects: ({ state: { cashier } }) => cashier.taken.length,
    says: /支付成功|支付结果确认中|已支付/,
    tells: '支付成功',
    // No payment begins over the page that the driver has gone on to.
    skips: ['slow answer'],
    keeps: ['late money'],
  },
  确定离场: {
    at: feeOf('浙A6M208'),
    send: (page) => tap(page, '确定离场'),
    endpoint: 'charge.submit',
    effects: chargesOf('浙A6M208', 'Y'),
    says: '离场倒计时',
    skips: ['late money'],
    keeps: ['lost request', 'dead line'],
  },
  用ETC付停车费: {
    at: feeOf(PLATE),
    send: (page) => tap(page, /ETC支付$/),
    endpoint: 'charge.submit',
    effects: chargesOf(PLATE, 'E'),
    says: '将于出库时通过ETC扣除',
    skips: ['late money'],
    keeps: ['dead line'],
  },
  开启ETC: {
    at: feeOf('浙AD06218'),
    async prepare(page) {
      await tap(page, /ETC支付$/)
      await top(page).getByRole('checkbox').tap()
    },
    send: (page) => tap(page, '确认开启并使用ETC支付'),
    endpoint: 'charge.submit',
    effects: chargesOf('浙AD06218', 'E'),
    says: /将于出库时通过ETC扣除|已选择ETC支付/,
    skips: ['late money'],
    keeps: ['lost request', 'reload'],
  },
  详情改付ETC订单: {
    ...takeBack,
    at: `/pages/parkinglot/fee-detail/fee-detail?item=${LEFT_TO_ETC}`,
    send: (page) => tap(page, '取消ETC支付并使用其他方式支付'),
  },
  结果页改付ETC订单: {
    ...takeBack,
    at: `/pages/parkinglot/fee-success/fee-success?id=${LEFT_TO_ETC}&isETC=1&store=201`,
    send: (page) => tap(page, '取消ETC支付并使用其他方式支付'),
    keeps: ['lost answer'],
  },
  记录改付ETC订单: {
    ...takeBack,
    at: '/pages/parkinglot/fast-fee/fast-fee',
    async send(page) {
      await tap(page, '继续支付')
      await choose(page, '是否不使用ETC，直接支付剩余金额？', '确定')
    },
    says: /去支付|已取消/,
  },
  取消停车订单: {
    at: '/pages/parkinglot/fast-fee/fast-fee',
    send: (page) => tap(page, '取消订单'),
    endpoint: 'charge.cancel',
    effects: chargesOf('浙A5Q180', 'C'),
    says: '已取消',
    skips: ['late money'],
  },
})
