import { isNative, nativePlugin } from '../native'

/** What the carrier's view looks like. Sizes are those of its own texts, in its own unit. */
export interface AuthView {
  fullScreen: boolean
  title: string
  backgroundColor: string
  icon: string
  phoneNum: { fontSize: number }
  slogan: { fontSize: number }
  authButton: { title: string }
  otherLoginButton: { visible: boolean; bordered: boolean; title: string }
  privacyTerms: {
    defaultCheckBoxState: boolean
    prefix: string
    suffix: string
    fontSize: number
    privacyItems: { title: string; url: string }[]
  }
}

/** Good for one look-up of the number behind it. */
export interface Credential {
  openid: string
  access_token: string
}

/** The carrier's one-click sign-in. Failed calls reject with a record that has a `code`. */
export interface Carrier {
  /** Checks that this phone can take part. */
  preLogin(): Promise<void>
  /** Opens the view, or waits for the next response of the one that is open. It stays until it is closed. */
  login(view: AuthView): Promise<Credential>
  closeAuthView(): Promise<void>
}

export const OTHER_NUMBER = 30002
export const CLOSED = 30003

/** A build without the plug-in signs in with typed numbers. */
const absent: Carrier = {
  preLogin: async () => {},
  login: () => Promise.reject({ code: OTHER_NUMBER }),
  closeAuthView: async () => {},
}

const loadView = () => import('./stand-in').catch(() => undefined)

/** In a browser: a view of our own with a made-up number. If its file does not come, numbers are typed. */
const standIn: Carrier = {
  preLogin: async () => {},
  login: async (view) => ((await loadView()) ?? absent).login(view),
  closeAuthView: async () => (await loadView())?.close(),
}

export const carrier = nativePlugin<Carrier>('Univerify') ?? (isNative ? absent : standIn)
