import type { InvoiceHead } from '@/api/invoices'
import { refuse } from '../protocol'
import type { Area } from '../routes'
import { perMember } from '../state/basics'

const COMPANIES = ['岚城青禾文化传媒有限公司', '岚城青禾餐饮管理有限公司', '岚城北岸体育用品有限公司'].map(
  (name, index) => ({
    taxpayerName: name,
    taxpayerNo: `91330100MA2DEM000${index + 1}`,
    taxpayerAddress: `岚城市湖滨区西林路 ${index + 101} 号`,
    taxpayerTelephone: `0571-8800200${index + 1}`,
    taxpayerBankName: '岚城银行湖滨支行',
    taxpayerBankAccount: `120202140990000${index + 1}`,
  }),
)

const invoices: Area = ({ members, orders }) => {
  const titles = perMember<InvoiceHead[]>(() => [])
  titles(members.first).push(
    {
      id: '7211',
      invoiceType: '2',
      invoiceTitle: '岚城梧桐里设计工作室',
      invoiceTaxNo: '91330100MA2DEM0009',
    },
    { id: '7212', invoiceType: '1', invoiceTitle: '林小禾' },
  )

  return {
    'GET /mallapi/userinvoice/page': ({ member }) => titles(member()),

    'POST /mallapi/orderinvoice/fuzzyQueryInvoiceTitle': ({ body }) =>
      COMPANIES.filter(({ taxpayerName }) => taxpayerName.includes(String(body.invoiceTitle).trim())).map(
        ({ taxpayerName }) => ({ companyname: taxpayerName }),
      ),

    'POST /mallapi/orderinvoice/getInvoiceTitleInfo': ({ body }) =>
      COMPANIES.find(({ taxpayerName }) => taxpayerName === body.invoiceTitle) ?? null,

    'POST /mallapi/orderinvoice/onlineOrderPreInvoice': ({ member, body }) => {
      if (!body.invoiceTitle) refuse('发票抬头不能为空')
      const order = orders.get(member(), body.orderId)
      order.orderInvoice = { id: `8${order.id}`, status: 3 }
      return null
    },
  }
}

export default invoices
