import { asksForLogin, withoutWords } from '@/api/errors'
import { unlicensedvehicle } from '@/api/parking'
import { caller, contact } from '@/app/car-park-caller'
import { backLoginPage } from '@/app/login-page'
import { doLogin } from '@/app/session'
import { decode, type Query } from '@/platform/pages'
import { getUserInfo } from '@/store/user'
import { isUserLogin } from '@/utils/login'
import { pairsOf } from '@/utils/query'
import { parseJson } from '@/utils/values'

const EXIT = '2'

/** Where the useful parts of a gate's code begin: what comes before belongs to its address. */
const PREFIX = 5

export interface GatePass {
  parkCode: string
  passType: string
  /** The lane. */
  passWay: string
  isExit: boolean
  /** The whole code, as the fee page takes it. */
  parts: string[]
}

const afterPrefix = (code: string) => [...Array<string>(PREFIX).fill(''), ...code.split('/')]

/** Some printed codes are encoded twice. */
function partsOf({ q, scene, c }: Query): unknown {
  if (q) return decode(q).split('/')
  if (scene) {
    const code = pairsOf(decode(scene)).c
    return code ? afterPrefix(code) : parseJson(scene)
  }
  return c && afterPrefix(c)
}

/** What the code at a gate says; undefined when a part of it is missing. */
export function passOf(options: Query): GatePass | undefined {
  const found = partsOf(options)
  if (!Array.isArray(found)) return undefined
  const parts = found.map((part) => String(part ?? ''))
  const [park = '', passType, passWay] = parts.slice(PREFIX)
  // A letter stands before the code of the car park.
  const parkCode = park.slice(1)
  if (!parkCode || !passType || !passWay) return undefined
  return { parkCode, passType, passWay, isExit: passType === EXIT, parts }
}

/** Whether the driver can continue. Guests have to sign in first, and come back with the code. */
async function isKnownDriver() {
  if (!isUserLogin()) {
    backLoginPage()
    return false
  }
  if (getUserInfo()?.openId) return true
  // This only brings WeChat's id. The gate takes drivers without it, too.
  return withoutWords(doLogin).then(Boolean, (error: unknown) => !asksForLogin(error))
}

/** Lets a driver in, or tells at an exit what the stay costs. Nothing is sent for a driver who has to sign in first. */
export async function askGate({ parkCode, passType, passWay }: GatePass) {
  if (!(await isKnownDriver())) return undefined
  const { mobile } = contact()
  return unlicensedvehicle({ ...caller(), store: '', mobile, passWay, passType, parkCode })
}
