import { computed, reactive, ref } from 'vue'
import type { ParkInvoiceOrder } from '@/api/parking'
import type { Amount } from '@/api/records/result'
import { exactly, sumOf, toCents } from '@/utils/money'

/** Single charges, all that were loaded when the member chose this, or all that the member has. */
export const Mode = { Single: 0, Loaded: 1, All: 2 } as const
type Mode = (typeof Mode)[keyof typeof Mode]

/** The car parks' totals of all charges. */
export interface Totals {
  total?: Amount
  totalOrderId?: string
  totalPlateNo?: string
  totalCostMoney?: Amount
}

const split = (text?: string) => (text ? text.split(',') : [])

/** The charges that are to be invoiced. */
export function useCharges(loaded: () => ParkInvoiceOrder[], totals: () => Totals) {
  const radioSelect = ref<Mode>(Mode.Single)
  const taken = ref<ParkInvoiceOrder[]>([])
  const keyOf = ({ orderId }: ParkInvoiceOrder) => String(orderId)
  /** Without those that have left the list since, because they were invoiced on another phone. */
  const chosen = computed(() =>
    taken.value.flatMap((order) => loaded().find((other) => keyOf(other) === keyOf(order)) ?? []),
  )

  const isChecked = (order: ParkInvoiceOrder) =>
    radioSelect.value === Mode.All || chosen.value.some((other) => keyOf(other) === keyOf(order))

  function clear() {
    radioSelect.value = Mode.Single
    taken.value = []
  }

  /** If many are chosen at once, a tap on a single charge cancels that choice, and does nothing else. */
  function selChange(order: ParkInvoiceOrder) {
    if (radioSelect.value !== Mode.Single) return clear()
    taken.value = isChecked(order)
      ? chosen.value.filter((other) => keyOf(other) !== keyOf(order))
      : [...chosen.value, order]
  }

  function optionChange(mode: Mode) {
    if (radioSelect.value === mode) return clear()
    radioSelect.value = mode
    taken.value = mode === Mode.Loaded ? [...loaded()] : []
  }

  const selection = computed(() => {
    const { total, totalOrderId, totalPlateNo, totalCostMoney } = totals()
    if (radioSelect.value === Mode.All) {
      return {
        sum: Number(total) || 0,
        invoiceAmount: exactly(totalCostMoney ?? '0.00'),
        callbackParameter: totalOrderId ?? '',
        plates: split(totalPlateNo),
      }
    }
    return {
      sum: chosen.value.length,
      invoiceAmount: toCents(sumOf(...chosen.value.map((order) => order.costMoney))),
      callbackParameter: chosen.value.map(keyOf).join(),
      plates: chosen.value.map(({ plateNo }) => plateNo ?? ''),
    }
  })

  return reactive({ radioSelect, selection, isChecked, clear, selChange, optionChange })
}
