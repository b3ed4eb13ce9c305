import { expect, test } from 'vitest'
import { contentOf, receiptIn } from './hand-over'
import { Mode, useCharges } from './parkApply/charges'

test.each([
  [{ orderInvoiceType: '1' }, 1],
  [{ orderInvoiceType: '2' }, 3],
  [{ orderInvoiceType: 2, orderStatus: 2 }, 2],
  [{ orderInvoiceType: '2', replace: true }, 2],
  [{ orderInvoiceType: '3', orderStatus: 2 }, 3],
  [{}, 1],
])('the hand-over %j asks for the content %i', (handOver, content) =>
  expect(contentOf({ xid: '1', ...handOver })).toBe(content),
)

test('the form names one receipt, but not several', () => {
  expect(receiptIn({ xid: '7-10' })).toBe('7-10')
  expect(receiptIn({ xid: '7-10,7-11' })).toBe('')
})

test('charges are chosen one by one, as far as loaded, or all', () => {
  const loaded = [
    { orderId: '1', plateNo: 'A', costMoney: '0.1' },
    { orderId: 2, plateNo: 'A', costMoney: 0.2 },
  ]
  const totals = { total: 23, totalOrderId: '1,2,3', totalPlateNo: 'A,A,B', totalCostMoney: '88.80' }
  const charges = useCharges(
    () => loaded,
    () => totals,
  )

  loaded.forEach(charges.selChange)
  expect(charges.selection).toMatchObject({ sum: 2, invoiceAmount: '0.30', callbackParameter: '1,2' })

  charges.optionChange(Mode.Loaded)
  loaded.push({ orderId: '3', plateNo: 'B', costMoney: '1' })
  expect(charges.isChecked(loaded[2])).toBe(false)
  charges.optionChange(Mode.All)
  expect(charges.selection).toMatchObject({ sum: 23, invoiceAmount: '88.80', callbackParameter: '1,2,3' })
  expect(charges.isChecked(loaded[2])).toBe(true)

  charges.selChange(loaded[0])
  expect(charges.selection).toMatchObject({ sum: 0, invoiceAmount: '0.00', callbackParameter: '' })
})
