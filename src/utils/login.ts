import { isChatBrowser } from '@/platform/system'
import { getToken, getUserInfo } from '@/store/user'

export const LOGIN_PAGE = 'pages/login/index'

/** A user is signed in. A stored token alone does not say so: a guest holds one after signing out. */
export const isUserLogin = () => getToken() !== '' && Boolean(getUserInfo()?.id)

/** The login page, which leads to `returnUrl` afterwards. */
export const loginUrl = (returnUrl: string) => `/${LOGIN_PAGE}?reUrl=${encodeURIComponent(returnUrl)}`

/** Whether this is a WeChat mini program; this build never is. */
export const isMiniPg = () => false
export const isWeiXinBrowser = isChatBrowser
