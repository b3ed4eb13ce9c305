import { segment } from './parts'
import type { Id } from './records/result'
import { request, requestApi } from './request'

/** A QR code that opens a page in the WeChat mini program, as a Base64 picture. */
export const qrCodeUnlimited = (data: { theme?: unknown; page: string; scene: string }) =>
  requestApi<string>('/mallapi/wxqrcode/unlimited', 'post', { ...data, envVersion: 'release' })

/** Kept for a build as a WeChat mini program: how it is set up there. */
export const wxAppConfig = (appId: Id) =>
  request<{ data: { isComponent?: string } }>(`/mallapi/wxapp/${segment(appId)}`, 'get')

/** Looks up the app page for a scanned URL of the group's site; used by `scanH5ToMaPage`. */
export const qrcodequery = (code: { url: string }) =>
  requestApi<string>('/mallapi/qrcodequery/query', 'get', code)
