import { isUserLogin } from '@/utils/login'
import { request } from './request'

/** The number of lines in the cart. No request is sent for a guest. */
export const shoppingCartCount = (query?: object) =>
  isUserLogin()
    ? request<number>('/mallapi/shoppingcart/count', 'get', query, { quiet: true })
    : Promise.resolve(undefined)
