import { ReportedError } from '@/api/errors'
import { unwrap } from '@/api/request'
import { getAccountQuery, getRandomNumber } from '@/api/wallet'
import { appConfig } from '@/config/settings'
import { getInstalledVersion } from '@/platform/launch'
import { ownOrigin } from '@/platform/system'
import type { BankCardForm } from '@/store/bank-card'
import { getToken } from '@/store/user'

/* The URLs of the bank's pages. They hold the user's token and card, so they never go into a URL of the app. */

/** The operations of the bank's password page, by their numbers there. */
export enum Operation {
  Open = 1,
  ChangePassword = 2,
  Unlock = 3,
  Close = 4,
  Upgrade = 5,
}

type Holder = Partial<BankCardForm>

async function randomPair() {
  const pair = await unwrap(getRandomNumber())
  if (!pair?.random) throw new ReportedError('')
  return { randJnlNo: pair.rand_jnl_no, random: pair.random }
}

/** The holder's record, completed with the bank's data about them. Fields that exist already keep their order. */
async function completed(holder?: Holder) {
  const account = await unwrap(getAccountQuery())
  if (!account) throw new ReportedError('')
  return {
    ...holder,
    availableBalance: account.available_balance,
    mobilePhone: account.mobile_phone,
    tAcNo: account.t_ac_no,
    cifName: account.cif_name,
  }
}

/** The bank takes a submitted form as the JSON text of its JSON text, and a completed record as plain JSON. */
const dataOf = async (holder?: Holder) =>
  holder ? JSON.stringify(JSON.stringify(holder)) : JSON.stringify(await completed())

const app = async () => ({
  client_type: 'MA',
  app_id: appConfig.appid || ((await getInstalledVersion())?.id ?? ''),
  third_session: getToken(),
})

/**
 * The bank's pages take most values as they are written, so only what would get lost in a URL is encoded: `encodeURI` leaves
 * an address or a token as it is.
 */
const written = (value: string) => encodeURI(value).replace(/[&#+]/g, encodeURIComponent)

function bankUrl(page: string, query: Record<string, string>) {
  const pairs = Object.entries(query).map(([key, value]) => `${key}=${written(value)}`)
  return new URL(`${page}?${pairs.join('&')}`, appConfig.h5HostUrl || ownOrigin())
}

/** `holder` is the form that the wallet was opened with; without one the bank's own record takes its place. */
export async function passwordUrl(operation: Operation, holder?: Holder) {
  const [{ randJnlNo, random }, renewed] = await Promise.all([
    randomPair(),
    operation === Operation.ChangePassword ? randomPair() : undefined,
  ])
  const data =
    operation === Operation.Upgrade ? JSON.stringify(await completed(holder)) : await dataOf(holder)
  return bankUrl(appConfig.walletPwdUrl, {
    data,
    randJnlNo,
    ...(renewed && { newRandom: renewed.random, newRandJnlNo: renewed.randJnlNo }),
    random,
    ...(await app()),
    type: String(operation),
    url: appConfig.basePath,
  })
}

export async function payUrl(type: string, holder?: Holder) {
  const { randJnlNo, random } = await randomPair()
  return bankUrl(appConfig.walletPayUrl, {
    type,
    data: await dataOf(holder),
    randJnlNo,
    random,
    ...(await app()),
    url: appConfig.basePath,
  })
}
