import type { InvoiceHead } from '@/api/invoices'
import { head, page, paragraphs } from '../design/entries'
import { dataPageOf, pageOf } from '../paging'
import { pdf } from '../pdf'
import { refuse } from '../protocol'
import type { Area } from '../routes'
import type { State } from '../state'
import { idsAfter, removeFrom, storeTime, sum, timeText } from '../state/basics'
import type { Invoice, Receipt } from '../state/invoices'
import type { ParkingCharge } from '../state/parking'

const COMPANIES = ['岚城青禾文化传媒有限公司', '岚城青禾餐饮管理有限公司', '岚城北岸体育用品有限公司'].map(
  (name, index) => ({
    taxpayerName: name,
    taxpayerNo: `91330100MA2DEM000${index + 1}`,
    taxpayerAddress: `杭州市上城区西林路 ${index + 101} 号`,
    taxpayerTelephone: `0571-8800200${index + 1}`,
    taxpayerBankName: '岚城银行湖滨支行',
    taxpayerBankAccount: `120202140990000${index + 1}`,
  }),
)
/** In the register, but only by its name. */
const UNDESCRIBED = '岚城青禾手作工作室'

const day = (days: number) => timeText(storeTime().subtract(days, 'day'))

const SHELF: [name: string, price: number][] = [
  ['羊绒围巾 驼色', 399],
  ['手冲咖啡豆 250g', 68],
  ['陶瓷马克杯', 59],
  ['儿童雨靴', 129],
  ['保温壶 1.5L', 189],
]

/** Receipts of two stores. The last two carry the same number. */
function receiptAt(index: number): Receipt {
  const lines = SHELF.slice(index % 3, (index % 3) + 1 + (index % 3)).map(([gbcname, sdprice], line) => ({
    gbcname,
    sdprice,
    sdsl: 1 + ((index + line) % 2),
    sdzkje: 0,
    sdcjje: sdprice * (1 + ((index + line) % 2)),
  }))
  const paid = sum(lines, ({ sdcjje }) => sdcjje)
  const [shmarket, marketName] = index % 4 === 3 ? ['203', '青禾百货东门店'] : ['201', '青禾百货西林店']
  return {
    shmarket,
    marketName,
    shbillno: String(60_260_110 - Math.min(index, 10)),
    shsenddate: day(index * 6 + 2).slice(0, 10),
    shsyjid: `0${1 + (index % 5)}12`,
    shinvno: String(4100 + index),
    shoughtpay: paid,
    sdsl: sum(lines, ({ sdsl }) => sdsl),
    itemCount: lines.length,
    // The third was paid by gift card alone.
    amountToBeInvoiced: index === 2 ? 0 : paid,
    isno: index === 4 ? '是' : '否',
    isbill: 0,
    lines,
  }
}

const FAILED = 2

/** Requests of the past two years, in every state. Only the failed ones leave what they cover open. */
function tellHistory({ invoices, members }: State) {
  const { first } = members
  const person = { invoiceType: 1, invoiceTitle: '林小禾', notifyPhone: first.phone }
  const unit = {
    invoiceType: 2,
    invoiceTitle: COMPANIES[0].taxpayerName,
    invoiceTaxNo: COMPANIES[0].taxpayerNo,
    vatCompanyAddress: COMPANIES[0].taxpayerAddress,
    notifyPhone: first.phone,
  }
  const STATES = [1, 1, 3, 1, 6, 1, 8, 1, 9, 1, 1, 4, 1, 5, 1, 1, 1]
  for (let index = STATES.length - 1; index >= 0; index--) {
    const created = storeTime().subtract(60 + index * 31, 'day')
    invoices.file(
      first,
      {
        ...(index % 3 ? person : unit),
        email: index % 4 ? 'xiaohe@qinghe.example' : '',
        invoiceClassification: 1 + (index % 2),
      },
      {
        scene: 1 + (index % 3),
        covers: [`old-${index}`],
        status: STATES[index],
        invoiceAmount: 36 + index * 17.5,
        askedAt: created.valueOf(),
        createTime: timeText(created),
      },
    )
  }
  const failures: Partial<Invoice>[] = [
    // What the order is worth after its refund.
    { scene: 1, covers: ['9326'], invoiceAmount: 88, remark: '纳税人识别号与单位名称不符' },
    { scene: 2, covers: ['201-60260110'], remark: '税控系统繁忙，请重新申请' },
    { scene: 3, covers: ['1873000000000000001'], remark: '停车订单已由他人开票' },
  ]
  failures.forEach((failure, index) => {
    const created = storeTime().subtract(9 + index * 5, 'day')
    const covers = failure.covers!
    const invoiceAmount =
      failure.scene === 2 ? invoices.receipts(first)[0].amountToBeInvoiced : 24 + index * 10
    invoices.file(
      first,
      { ...unit, email: 'xiaohe@qinghe.example', invoiceClassification: 2 },
      {
        scene: 1,
        covers,
        invoiceAmount,
        ...failure,
        status: FAILED,
        askedAt: created.valueOf(),
        createTime: timeText(created),
      },
    )
  })
}

const invoices: Area = (state) => {
  const { catalogue, content, invoices: book, members, orders, uploads } = state
  const { first } = members
  const nextTitle = idsAfter(7212)
  book.titles(first).push(
    {
      id: '7211',
      invoiceType: '2',
      invoiceTitle: '岚城梧桐里设计工作室',
      invoiceTaxNo: '91330100MA2DEM0009',
    },
    { id: '7212', invoiceType: '1', invoiceTitle: '林小禾' },
  )
  book.receipts(first).push(...Array.from({ length: 12 }, (_, index) => receiptAt(index)))
  tellHistory(state)

  content.pages.push(
    page(2845, '发票样例', [
      head('发票样例', '#7f2a2e'),
      ...paragraphs(
        ['申请发票', '申请单的样例', '/pages/invoice/applicat/index'],
        ['开票中心', '等待开票信息', '/pages/invoice/invoiceCenter/posScan'],
      ),
    ]),
  )

  /** Written once it is issued, as a file of the image host. */
  function pdfOf(invoice: Invoice) {
    const path = `invoices/${invoice.id}.pdf`
    const line = (text: string, index: number) => ({ text, x: 56, y: 130 + index * 34, size: 14 })
    uploads.set(path, {
      type: 'application/pdf',
      data: pdf(
        [
          { text: '电子发票（普通发票）', x: 200, y: 70, size: 20 },
          line(`发票号码：${invoice.id}`, 0),
          line(`购买方：${invoice.invoiceTitle ?? ''}`, 1),
          line(`纳税人识别号：${invoice.invoiceTaxNo ?? '——'}`, 2),
          line(`价税合计：¥${invoice.invoiceAmount.toFixed(2)}`, 4),
          line('销售方：澄枫西林百货有限公司', 5),
        ],
        [96, 232, 330],
      ),
    })
    return `/pictures/${path}`
  }

  function view(invoice: Invoice) {
    const status = book.statusOf(invoice)
    return {
      ...invoice,
      covers: undefined,
      askedAt: undefined,
      status,
      orderNum: invoice.covers.length,
      orderId: invoice.scene === 3 ? invoice.id : undefined,
      invoicePdfUrl: status === 1 ? pdfOf(invoice) : undefined,
    }
  }

  const ordersIn = (body: Record<string, unknown>) =>
    ((body.listOrderInfo ?? []) as { id: string }[]).map(({ id }) => String(id))
  const split = (text: unknown) =>
    String(text ?? '')
      .split(',')
      .filter(Boolean)

  const charge = ({
    orderId,
    plateNo,
    storeName,
    costTime,
    costMoney,
  }: Pick<ParkingCharge, 'orderId' | 'plateNo' | 'storeName' | 'costTime' | 'costMoney'>) => ({
    orderId,
    plateNo,
    storeName,
    costTime,
    costMoney: costMoney.toFixed(2),
  })

  /** The car parks' book does not reach back as far as the first invoices. */
  const pastCharge = ({ invoiceAmount, createTime }: Invoice, orderId: string) => ({
    orderId,
    plateNo: '浙A8F62K',
    storeName: '青禾百货西林店',
    costTime: createTime,
    costMoney: invoiceAmount,
  })

  return {
    /* Titles */

    'GET /mallapi/userinvoice/page': ({ member }) => book.titles(member()),
    'GET /mallapi/userinvoice/:id': ({ member, params }) =>
      book.titles(member()).find(({ id }) => id === params.id) ?? null,
    'POST /mallapi/userinvoice': ({ member, body }) => {
      if (!body.invoiceTitle) refuse('发票抬头不能为空')
      book.titles(member()).push({ ...(body as unknown as InvoiceHead), id: nextTitle() })
      return true
    },
    'PUT /mallapi/userinvoice': ({ member, body }) => {
      const title = book.titles(member()).find(({ id }) => id === body.id) ?? refuse('抬头不存在')
      Object.assign(title, body)
      return true
    },
    'DELETE /mallapi/userinvoice/:id': ({ member, params }) => {
      removeFrom(book.titles(member()), ({ id }) => id === params.id)
      return true
    },

    'POST /mallapi/orderinvoice/fuzzyQueryInvoiceTitle': ({ body }) =>
      [...COMPANIES.map(({ taxpayerName }) => taxpayerName), UNDESCRIBED]
        .filter((name) => name.includes(String(body.invoiceTitle).trim()))
        .map((companyname) => ({ companyname })),
    'POST /mallapi/orderinvoice/getInvoiceTitleInfo': ({ body }) =>
      COMPANIES.find(({ taxpayerName }) => taxpayerName === body.invoiceTitle) ?? null,

    /* What can be invoiced */

    'GET /mallapi/orderinvoice/onlineOrder-page': ({ member, query }) =>
      pageOf(
        book.openOrders(member(), query.orderInvoiceType).map((order) => ({
          id: order.id,
          shopInfo: { name: catalogue.shop(order.shopId).name },
          createTime: order.createTime,
          paymentPrice: order.paymentPrice,
          freightPrice: order.freightPrice,
          quantity: sum(order.listOrderItem, (item) => item.quantity),
          amountToBeInvoiced: book.amountOf(order),
          listOrderItem: order.listOrderItem.map((item) => ({
            picUrl: item.picUrl,
            spuName: item.spuName,
            salesPrice: item.salesPrice,
            quantity: item.quantity,
            amountToBeInvoiced: item.paymentPrice,
          })),
        })),
        query,
      ),
    'GET /mallapi/offline/page': ({ member, query }) => ({
      rows: pageOf(
        book.openReceipts(member()).map(({ lines: _lines, ...receipt }) => receipt),
        query,
      ).records,
    }),
    'GET /mallapi/offline/get': ({ member, query }) => {
      const receipt =
        book
          .receipts(member())
          .find(({ shbillno, shmarket }) => shbillno === query.id && shmarket === query.shmarket) ??
        refuse('小票不存在')
      const { lines, ...fields } = receipt
      return { ...fields, selldetailZtnewListGroup: lines, sellpaymentZtnewList: [{ name: '微信支付' }] }
    },
    'GET /mallapi/offline/getBills': ({ member, query }) => {
      const keys = split(query.shBillNos)
      return sum(
        book.openReceipts(member()).filter((receipt) => keys.includes(book.receiptKey(receipt))),
        (receipt) => receipt.amountToBeInvoiced,
      )
    },
    'POST /vrm-park-api/rest?method=vrm.park.invoice.getlist': ({ member, body }) => {
      const open = book.openCharges(member()).map(charge)
      return {
        dataList: dataPageOf(open, body).datalist,
        total: open.length,
        totalOrderId: open.map(({ orderId }) => orderId).join(),
        totalPlateNo: open.map(({ plateNo }) => plateNo).join(),
        totalCostMoney: sum(open, ({ costMoney }) => Number(costMoney)).toFixed(2),
      }
    },

    /* Requests */

    'POST /mallapi/orderinvoice/onlineOrderPreInvoice': ({ member, body }) => {
      if (!body.invoiceTitle) refuse('发票抬头不能为空')
      const order = orders.get(member(), body.orderId)
      const { id } = book.file(member(), body, {
        scene: 1,
        covers: [order.id],
        status: 3,
        invoiceAmount: order.paymentPrice,
      })
      order.orderInvoice = { id, status: 3 }
    },
    'POST /mallapi/orderinvoice/onlineOrderInvoice': ({ member, body }) =>
      void book.ask(member(), body, { covers: ordersIn(body), again: body.id }),
    'POST /mallapi/orderinvoice/changeInvoice': ({ member, body }) => void book.replace(member(), body),
    'POST /mallapi/orderinvoice/offlineOrderInvoice': ({ member, body }) =>
      void book.ask(member(), body, { covers: split(body.callbackParameter) }),
    'POST /mallapi/orderinvoice/applyInvoice': ({ member, body }) =>
      void book.ask(member(), body, { covers: split(body.callbackParameter) }),

    /* History */

    'GET /mallapi/orderinvoice/page': ({ member, query }) => pageOf(book.of(member()).map(view), query),
    'GET /mallapi/orderinvoice/sendEmail': ({ member, query }) => {
      book.get(member(), query.invoiceId)
      if (!/^\S+@\S+\.\S+$/.test(query.toEmail)) refuse('电子邮箱格式不正确')
      return `发票已重新发送至 ${query.toEmail}`
    },
    'GET /mallapi/orderinvoice/:id': ({ member, params }) => view(book.get(member(), params.id)),
    'POST /vrm-park-api/rest?method=vrm.park.invoice.getbyinvoice': ({ member, body }) => {
      const invoice = book.get(member(), body.invoiceId)
      const FLAGS: Record<number, string> = { 1: 'Y', 2: 'F' }
      const paid = state.parking.paidBy(member())
      const covered = invoice.covers.map((covers) => ({
        ...charge(paid.find(({ orderId }) => orderId === covers) ?? pastCharge(invoice, covers)),
        invoiceFlag: FLAGS[book.statusOf(invoice)] ?? 'P',
      }))
      return { dataList: dataPageOf(covered, body).datalist }
    },
  }
}

export default invoices
