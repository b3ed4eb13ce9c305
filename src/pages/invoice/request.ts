import { computed } from 'vue'
import { detailApi, pageApi, Scene, type InvoiceRecord, type InvoiceTitle } from '@/api/invoices'
import { orderGet } from '@/api/orders'
import type { Code } from '@/api/records/order'
import type { ApiResult, Id } from '@/api/records/result'
import { IN_BACKGROUND, unwrap } from '@/api/request'
import { useInvoiceForm } from '@/components/invoices/form'
import { useStep } from '@/composables/step'
import { targets } from '@/store/targets'
import { md5 } from '@/utils/md5'
import { createPrivateTexts } from '@/utils/private-texts'
import { listOf } from '@/utils/values'

interface Request {
  /** The invoice that is requested again or replaced, with its present state. A success changes that. */
  old?: { id: Id; status: number }
  scene: number
  /** For a new invoice: all of the online orders, or all receipts or parking charges as they are sent. */
  covers?: Id[]
  send: (title: InvoiceTitle) => Promise<ApiResult>
  done: () => unknown
}

/** Failed, reversed, being reversed: the purchases can be invoiced again. */
const VOID = ['2', '6', '8']
const isStanding = (invoice: { status?: Code }) => !VOID.includes(String(invoice.status))

const RECENT = { current: 1, size: 50 }

/** Tells an invoice from others, and from its own earlier state if it was made out anew. */
const markOf = ({ id, invoiceTitle, notifyPhone, email }: InvoiceRecord) =>
  md5([id, invoiceTitle, notifyPhone, email].join())

async function fetchInvoices(old?: Id) {
  const [recent, again] = await Promise.all([
    unwrap(pageApi(RECENT, IN_BACKGROUND)),
    old === undefined ? null : unwrap(detailApi(old, IN_BACKGROUND)),
  ])
  return [...(again ? [again] : []), ...listOf(recent?.records)]
}

/** Whether one of these invoices covers each of the purchases. Only online orders name theirs. */
async function areCovered(scene: number, covers: Id[], invoices: InvoiceRecord[]) {
  const ofScene = invoices.filter((invoice) => Number(invoice.scene) === scene)
  if (scene !== Scene.Online)
    return ofScene.some(({ callbackParameter }) => String(callbackParameter) === covers.join())
  const orders = await Promise.all(covers.map((id) => unwrap(orderGet(id, { quiet: true }))))
  return orders.every((order) => ofScene.some(({ id }) => String(id) === String(order?.orderInvoice?.id)))
}

/**
 * The invoice form. It sends its request only once: after a lost response or a refusal, the server's records tell whether
 * there is a new invoice with what was entered here.
 */
export function useRequest({ old, scene, covers = [], send, done }: Request) {
  const { toConfirm, busy: isChecked, submit: check, ...form } = useInvoiceForm()
  const entered = createPrivateTexts<'invoiceTitle' | 'notifyPhone' | 'email'>()

  const {
    busy: isSent,
    unclear,
    submit: ask,
  } = useStep({
    on: old ? targets.invoice(old.id) : targets.invoiceRequest(covers[0]),
    async send(title: InvoiceTitle) {
      await unwrap(send(title))
      return true
    },
    note: ({ invoiceTitle, notifyPhone, email }) => ({
      covers,
      title: entered.digests({ invoiceTitle, notifyPhone, email }),
    }),
    before: async () => (await fetchInvoices(old?.id)).filter(isStanding).map(markOf),
    readsOnOpen: true,
    async find({ note, before }) {
      const invoices = await fetchInvoices(old?.id)
      const ours = invoices.filter(
        (invoice) =>
          isStanding(invoice) && !before.includes(markOf(invoice)) && entered.areIn(invoice, note.title),
      )
      if (!ours.length) return undefined
      const isAnswered = old
        ? Number(invoices.find(({ id }) => String(id) === String(old.id))?.status) !== old.status
        : await areCovered(scene, note.covers, ours)
      return isAnswered || undefined
    },
    form: () => form.form,
    done,
    said: '开票申请已提交',
    look: { content: '开票申请可能已提交，请先到“开票历史”查看', url: '/pages/invoice/parkApply/history' },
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
