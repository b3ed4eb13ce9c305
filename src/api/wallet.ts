import { segment } from './parts'
import type { Amount, Id } from './records/result'
import { request, requestApi, type RequestOptions } from './request'

type Fields = Record<string, unknown>

/* The bank wallet */

const purse = <Data = unknown>(path: string, query?: object, send = request, options?: RequestOptions) =>
  send<Data>(`/mallapi/purse/${path}`, 'get', query, options)

/** The wallet's account at the bank. */
export interface PurseAccount {
  /** "1": it can still be upgraded. */
  openType?: string | number
  /** The holder. */
  cifName?: string
  idNo?: string
  /** "0": the way for money from the bound card must be signed first. */
  firstInnerFlag?: string | number
}

/** The user's account. Without one the server sends nothing, an empty text or an empty list. */
export const isAccount = () => purse<PurseAccount | null>('page')
/** As `isAccount`, for callers that only check whether the wallet can transfer. */
export const getPurse = isAccount

/** The bank's review of the user's ID photos; nothing when none were sent. */
export const isAuthentication = () => request<Fields | null>('/mallapi/purseUser/page', 'get')

/** The bank and the kind of a card, by the card's number. */
export const getCardBin = (query: { tAcNo: string }) =>
  purse<{ bank_name?: string; card_type?: string }>('purse-cardBin', query)

/** "N": the bank does not need this detail any more. */
interface MissingDetails {
  occupation_flag?: string
  company_flag?: string
  addr_flag?: string
}

export const getCustInfoCheck = () => purse<MissingDetails | null>('purse-custInfoCheck')

/** An occupation, or a category of them. */
export interface PurseOccupation {
  oct_id?: string | number
  occupation?: string
  /** "0" category, "1" middle class. */
  type?: string | number
  parent_oct_id?: string | number
}

export const getOccupationList = () =>
  purse<{ list?: PurseOccupation[] | null } | null>('purse-occupationList')

/** A region in the bank's codes. */
export interface PurseAddr {
  addr_code?: string | number
  addr_name?: string
  /** "1" country, "2" province, "3" city, "4" district. */
  addr_level?: string | number
  parent_addr_code?: string | number
}

export const getAddrList = () => purse<{ list?: PurseAddr[] | null } | null>('purse-addrList')

/** Template "C01" when the wallet is being opened. */
export const getMobilePhoneCode = (query: { mobilePhone: string; templateId: 'C01' | '' }) =>
  purse<{ message_task_id?: string } | null>('purse-phoneCode', query, requestApi)

/** A random value, and the number under which the bank knows it. Each of the bank's pages takes one. */
export const getRandomNumber = () =>
  purse<{ rand_jnl_no: string; random: string } | null>('purse-generateRand', undefined, requestApi)

export interface WalletAccount {
  available_balance: Amount
  mobile_phone: string
  t_ac_no: string
  cif_name: string
}

/** The wallet's balance, with its phone number and card. */
export const getAccountQuery = (options?: RequestOptions) =>
  purse<WalletAccount | null>('purse-accountQuery', undefined, requestApi, options)

export interface WalletBill {
  /** The other side, as the bank names it. */
  payee_op_bank_no?: string
  /** Fourteen digits, from the year to the second. */
  trans_time?: string
  amount?: Amount
}

/** The bills of a month. Takes {yearMonth, beginNumber, queryNumber} as a JSON text, sent as it stands. */
export const getAcnoTrsJnlQuery = (query: string) =>
  requestApi<{ list?: WalletBill[] | null; total_count?: Amount } | null>(
    '/mallapi/purse/purse-acnoTrsJnlQuery',
    'post',
    query,
  )

/** The way for money from the bound card, which `getBankInnerpathSign` signs. */
export const getBankInnerPathQuery = () =>
  purse<{ best_path?: string | number } | null>('purse-bankInnerPathQuery', undefined, requestApi)

/** Signs the way for money from the bound card. Some ways need an SMS code. */
export const getBankInnerpathSign = (query: { bankInnerPath: string; messageCode: string }) =>
  purse('purse-bankInnerpathSign', query, requestApi)

/** Saves the details of the holder that the bank still needs. */
export const custInfoMainten = (data: {
  districtCode?: string
  street?: string
  occupation?: string
  company?: string
}) => requestApi('/mallapi/purse/purse-custInfoMainten', 'post', data)

/* Paying by agreement at checkout */

export interface Signing {
  oritranFlow: string
  accountNo: string
  accountName: string
  certType: string
  certNo: string
  phoneToken: string
}

/** Has an SMS code sent, with which `testverify` signs the agreement. */
export const getcode = () => request<Signing>('/mallapi/purse/signAgreementPayment', 'get')

/** Signs the agreement with the SMS code. */
export const testverify = (data: Signing & { mobileNo: string; phoneverCode: string }) =>
  request('/mallapi/purse/authorizeAgreementPayment', 'post', data)

/* Bank cards for quick payment */

export interface BankCardForm {
  accountNo: string
  /** "1" debit, "2" credit. */
  cardType: string
  accountName: string
  certType: '01'
  certNo: string
  mobileNo: string
  payBankId: Id
}

interface Binding {
  phoneToken: string
  oritranFlow: string
}

export const getCardDetail = (cardNumber: string) =>
  request<{ id?: Id; cardType?: string | number; bankName?: string } | null>(
    `/mallapi/payBankCard/getCardDetail/${segment(cardNumber)}`,
    'get',
  )

/** Has the bank send a code to the phone; the last three fields go out empty. */
export const bindBankCard = (form: BankCardForm & Binding & { phoneverCode: string }) =>
  request<Binding | null>('/mallapi/payBankCard/bindBankCard', 'post', form)

/** Binds the card, with the SMS code. */
export const authorizeBankCard = (form: BankCardForm & Binding & { phoneverCode: string }) =>
  request('/mallapi/payBankCard/authorizeBankCard', 'post', form)

export interface PayBank {
  id?: Id
  /** "1" debit, "2" credit. */
  cardType?: string | number
  bankName?: string
  bankLogo?: string
  /** What a card can pay at once and in a day, as a text. */
  debitCardLimit?: string
  creditCardLimit?: string
}

export const getPayBankList = () => requestApi<PayBank[] | null>('/mallapi/paybank/getPayBank', 'get')

/** The user's own cards. */
export const getPaybankaccount = (options?: RequestOptions) =>
  requestApi<{ id: Id; [field: string]: unknown }[]>(
    '/mallapi/paybankaccount/getPaybankaccount',
    'get',
    undefined,
    options,
  )
