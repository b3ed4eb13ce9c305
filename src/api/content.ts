import { designCall, themeCall } from './first-calls'
import type { DesignedPage } from './records/design'
import type { Id } from './records/result'
import { request, type RequestOptions } from './request'

/** The look that the server gives the app; the tab items name the designed pages of the first tabs. */
export interface ServerTheme {
  themeColor: string
  backgroundColor: string
  tabbarBackgroundColor: string
  tabbarColor: string
  tabbarSelectedColor: string
  tabbarBorderStyle: string
  customFiled: string
  tabbarItem?: { info?: ServerTabItem[] }
}

export interface ServerTabItem {
  index: number
  text?: string
  pagePathId?: Id
  appPagePathId?: Id
}

export const themeMobileGet = () => request<ServerTheme | null>(...themeCall)

/** A designed page; undefined when it does not exist or is not published. */
export const pagedevisePage = (id: Id, options: RequestOptions = {}) =>
  request<DesignedPage | null>(...designCall(id), options)

/** Reports what the user did after an advert click, for the campaign's account. */
export const postTimelineAdvertAction = (query: { action: 'SHARE' | 'LIVE_STREAM'; clickId: string }) =>
  request('/mallapi/goodsspu/commonUploadAction', 'get', query)
