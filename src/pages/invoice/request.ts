import { computed } from 'vue'
import { unlessRefused } from '@/api/errors'
import { detailApi, pageApi, Scene, type InvoiceTitle } from '@/api/invoices'
import { orderGet } from '@/api/orders'
import type { Code } from '@/api/records/order'
import type { ApiResult, Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { useInvoiceForm } from '@/components/invoices/form'
import { useStep } from '@/composables/step'
import { targets } from '@/store/targets'
import { listOf } from '@/utils/values'

interface Request {
  /** The invoice that is requested again or replaced, with its present state. A success changes that. */
  old?: { id: Id; status: number }
  scene: number
  /** For a new invoice: the first online order, or all receipts or parking charges as they are sent. */
  covers?: Id
  send: (title: InvoiceTitle) => Promise<ApiResult>
  done: () => unknown
}

/** Failed, reversed, being reversed: the purchases can be invoiced again. */
const VOID = ['2', '6', '8']
const isStanding = (invoice: { status?: Code } | null | undefined) =>
  Boolean(invoice) && !VOID.includes(String(invoice!.status))

const RECENT_INVOICES = 50

/** Whether these purchases have an invoice. An order contains its own; for others, the latest invoices are searched. */
async function isInvoiced(scene: number, covers: Id) {
  if (scene === Scene.Online) return isStanding((await unlessRefused(unwrap(orderGet(covers))))?.orderInvoice)
  const recent = await unwrap(pageApi({ current: 1, size: RECENT_INVOICES }))
  return listOf(recent?.records).some(
    (invoice) =>
      Number(invoice.scene) === scene &&
      String(invoice.callbackParameter) === String(covers) &&
      isStanding(invoice),
  )
}

/** The invoice form. It sends its request only once: after a lost response, the server's records tell the outcome. */
export function useRequest({ old, scene, covers = '', send, done }: Request) {
  const { toConfirm, busy: isChecked, submit: check, ...form } = useInvoiceForm()

  async function hasArrived() {
    if (!old) return isInvoiced(scene, covers)
    const record = await unwrap(detailApi(old.id))
    return Boolean(record) && Number(record!.status) !== old.status
  }

  const {
    busy: isSent,
    unclear,
    submit: ask,
  } = useStep({
    on: old ? targets.invoice(old.id) : targets.invoiceRequest(covers),
    async send(title: InvoiceTitle) {
      await unwrap(send(title))
      return true
    },
    // The form only opens for purchases without an invoice, or to change an old one. So a new state proves success.
    find: async () => (await hasArrived()) || undefined,
    form: () => form.form,
    done,
    said: '开票申请已提交',
  })

  async function answer(isConfirmed: boolean) {
    if (isConfirmed) await ask(toConfirm.value!)
    toConfirm.value = undefined
  }

  return {
    ...form,
    toConfirm,
    busy: computed(() => isChecked.value || isSent.value),
    unclear,
    /** While the outcome of the last request is unknown, a tap only checks that. */
    submit: () => (unclear.value ? ask(form.form) : check()),
    answer,
  }
}
