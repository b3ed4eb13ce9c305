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
 * The bank-card forms that the user has submitted in this run. They hold an ID and a card number, so they are never
 * stored on the phone. A wallet that was opened in an earlier run is completed from the bank's own record.
 */
let submitted: BankCardForm | undefined
let opening: BankCardForm | undefined
let wallet: BankCardForm | undefined

/** Keeps a submitted form to pre-fill the next one. With `opensWallet`, it goes to the bank's page too. */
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
