import type { Flag } from './records/design'
import { requestApi } from './request'

/* The sign-up for the winter event. */

export interface IceSignUp {
  userName: string
  /** 0: female; 1: male. */
  sex: Flag
  phone: string
  address: string
}

/** The member's own sign-up; null before it. */
export const getIceInfo = () => requestApi<IceSignUp | null>('/mallmarket/ice/info', 'get')
export const registerIce = (data: IceSignUp) => requestApi('/mallmarket/ice/register', 'post', data)
