/** The bank-card form, in the order in which the bank's pages get it. */
export interface BankCardForm {
  cifName: string
  idNo: string
  mobilePhone: string
  tAcNo: string
  messageCode: string
  messageTaskId: string
  msg: string
}

/*
 * What the user submitted in this run. It holds his ID and card number, so it is never stored on the phone: a wallet
 * that was opened in an earlier run is completed from the bank's own record.
 */
let submitted: BankCardForm | undefined
let opening: BankCardForm | undefined
let wallet: BankCardForm | undefined

/** Keeps a submitted form to fill in the next one. The form that is to open the wallet also goes to the bank's page. */
export function keepBankCard(form: BankCardForm, { opensWallet = false } = {}) {
  submitted = { ...form }
  if (opensWallet) opening = submitted
}

/** The form that the bank is asked to open a wallet with. It may refuse that, or have opened one with another card. */
export const openingForm = () => opening

/** The bank has opened the wallet. */
export const noteWalletOpened = () => void (wallet = opening)

/** The last submitted form, whatever it was for: only good for filling in another one. */
export const lastBankCard = () => submitted

/** The form that the wallet was opened with in this run. */
export const walletCard = () => wallet

export function forgetBankCards() {
  submitted = undefined
  opening = undefined
  wallet = undefined
}
