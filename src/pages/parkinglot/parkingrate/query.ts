import { shallowReactive, type ShallowRef } from 'vue'
import { parkfee, type ParkingOrder } from '@/api/parking'
import { succeeded } from '@/api/parts'
import { caller, contact } from '@/app/car-park-caller'
import { useLoader } from '@/composables/loader'
import { tell } from '@/platform/dialogs'
import { onLoad, usePage } from '@/platform/pages'
import { targets } from '@/store/targets'
import { NO_PLATE } from '@/utils/plates'
import type QSpopup from '../components/QSpopup.vue'
import { askGate, passOf } from '../gate'
import { takeFeeResponse } from '../hand-over'
import { explainRefusal, leadAway } from '../refusals'
import { tariffOf, tariffsOfFees } from '../tariff'

type Popup = Readonly<ShallowRef<InstanceType<typeof QSpopup> | null>>

/**
 * The order that the fee page shows. It comes from the car-park home, from an order that is to be paid in another way,
 * or from the code at an exit.
 */
export function useParkingFee(popup: Popup) {
  const { options } = usePage()
  const { carNumber: plate = '', store = '', sceneCode } = options
  const isReOrder = Number(options.reOrder) === 1
  // The URL only says how the page was opened. The request always uses the signed-in member.
  const isFromHome = !isReOrder && Boolean(options.custId)
  const isAtGate = !isReOrder && !isFromHome && Boolean(options.scene)

  /** Whether the car park takes ETC, and whether it is open for the plate. */
  const terms = shallowReactive({
    isETC: (isReOrder ? 1 : options.isETC) as ParkingOrder['enableEtc'],
    isPlateEtc: (isReOrder ? 1 : options.isPlateEtc) as ParkingOrder['isPlateEtc'],
    parkFeePic: isFromHome ? options.img : options.parkFeePic,
  })

  const askByPlate = () =>
    parkfee({
      ...caller(),
      store,
      plateNo: plate,
      custType: '',
      parkCode: '',
      mobile: contact().mobile,
      sceneCode,
    })

  function askAtGate() {
    const pass = passOf({ scene: options.scene })
    return pass ? askGate(pass) : void tell('无法识别出场码，请重新扫码')
  }

  let isFirst = true

  async function ask(): Promise<ParkingOrder | undefined> {
    const mayStay = isFirst && isReOrder
    const kept = isFirst && isFromHome ? takeFeeResponse(plate) : undefined
    isFirst = false
    const response = kept ?? (await (isAtGate ? askAtGate() : plate ? askByPlate() : undefined))
    if (!response) return undefined

    const order = succeeded(response) && response.data
    if (!order) {
      if (mayStay) await explainRefusal(popup.value, plate, response)
      else await leadAway(popup.value, plate, response)
      return undefined
    }
    if (isAtGate) {
      Object.assign(terms, { isETC: order.enableEtc, parkFeePic: order.parkFeePic })
      tariffsOfFees.add(order.parkFeePic)
    }
    // Paying an order again may go back to ETC, whatever the plate's state.
    if (!isReOrder) terms.isPlateEtc = order.isPlateEtc ?? terms.isPlateEtc
    return order
  }

  /** Identifies the car's stay for the steps on it. */
  const car = isAtGate ? NO_PLATE : plate
  const fee = useLoader(ask, { signedInOnly: !isAtGate, about: targets.parkingStay(car) })

  onLoad(async () => {
    if (isReOrder) terms.parkFeePic = (await tariffOf(store)) ?? terms.parkFeePic
  })

  return { fee, terms, store, car, sceneCode }
}
