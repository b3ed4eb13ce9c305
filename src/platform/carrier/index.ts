import { appConfig } from '@/config/settings'
import { isNative, nativePlugin } from '../native'

/** What the carrier's view looks like, in the service's own words. Sizes are those of its own texts, in its own unit. */
export interface AuthView {
  fullScreen: boolean
  title: string
  backgroundColor: string
  /** A file of the app. */
  icon: { path: string }
  phoneNum: { fontSize: number }
  slogan: { fontSize: number }
  authButton: { title: string }
  otherLoginButton: { visible: boolean; borderColor: string; title: string }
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
  /** Checks that this phone can take part, which may take seconds. Each view needs a check of its own. */
  preLogin(): Promise<void>
  /** Opens the view, and responds once. The view stays until it is closed, and lies over whatever the app shows. */
  login(options: { univerifyStyle: AuthView }): Promise<{ authResult: Credential }>
  /** A `login` that still waits may never hear of it. */
  closeAuthView(): Promise<void>
}

export const OTHER_NUMBER = 30002
export const CLOSED = 30003

const loadView = () => import('./stand-in')

/** For a demonstration in a browser: a view of our own. If its file does not come, numbers are typed. */
const standIn: Carrier = {
  preLogin: async () => {},
  login: (options) =>
    loadView().then(
      (view) => view.login(options),
      () => Promise.reject({ code: OTHER_NUMBER }),
    ),
  closeAuthView: () => loadView().then((view) => view.close()),
}

/** Missing where numbers can only be typed. */
export const carrier =
  nativePlugin<Carrier>('Univerify') ?? (!isNative && appConfig.browserNumber ? standIn : undefined)
