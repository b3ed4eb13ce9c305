import { computed } from 'vue'
import { detailApi, pageApi, type InvoiceTitle } from '@/api/invoices'
import type { ApiResult, Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { useInvoiceForm } from '@/components/invoices/form'
import { useStep } from '@/composables/step'
import { useSubmit } from '@/composables/submit'
import { listOf } from '@/utils/values'

/** An invoice as the steps on it name it. */
export const invoiceTarget = (id: Id) => `invoice ${id}`

interface Request {
  /** The invoice that is asked for again or replaced, and the state that it leaves by that. */
  old?: { id: Id; status: number }
  scene: number
  /** The orders or receipts that a new one is for. */
  covers?: Id
  send: (title: InvoiceTitle) => Promise<ApiResult>
  done: () => unknown
}

const latest = async () => listOf((await unwrap(pageApi({ current: 1, size: 10 })))?.records)

/** The form for an invoice. It is asked for once: without a response, the member's invoices say whether it was. */
export function useRequest({ old, scene, covers = '', send, done }: Request) {
  const { toConfirm, busy: isChecked, submit: check, ...form } = useInvoiceForm()

  const {
    busy: isSent,
    unclear,
    submit: ask,
  } = useStep({
    on: old ? invoiceTarget(old.id) : `invoice-request ${covers}`,
    send: (title: InvoiceTitle, _known: string[]) => unwrap(send(title)),
    note: (_title, known) => known,
    async find(known) {
      if (old) {
        const record = await unwrap(detailApi(old.id))
        return Number(record?.status) === old.status ? undefined : record
      }
      return (await latest()).find(
        (record) => Number(record.scene) === scene && !known.includes(String(record.id)),
      )
    },
    done,
    said: '开票申请已提交',
  })

  const { busy: isAsked, submit: confirm } = useSubmit(async (title: InvoiceTitle) => {
    try {
      await ask(title, old ? [] : (await latest()).map(({ id }) => String(id)))
    } finally {
      toConfirm.value = undefined
    }
  })

  return {
    ...form,
    toConfirm,
    busy: computed(() => isChecked.value || isAsked.value || isSent.value),
    unclear,
    /** As long as nobody knows what came of the last request, it only finds that out. */
    submit: () => (unclear.value ? ask(form.form, []) : check()),
    answer: (isConfirmed: boolean) =>
      isConfirmed ? confirm(toConfirm.value!) : void (toConfirm.value = undefined),
  }
}
