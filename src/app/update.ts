import { appConfig } from '@/config/settings'
import { showModal, showToast } from '@/platform/dialogs'
import { httpRequest } from '@/platform/http'
import { getInstalledVersion } from '@/platform/launch'
import { openOutside } from '@/platform/outside'
import { system } from '@/platform/system'

/** The file on the web server that names the newest version. */
interface VersionFile {
  versionCode?: number | string
  versionName?: string
  downloadUrl?: string
  versionCodeIOS?: number | string
  downloadUrlIOS?: string
  updateType?: 'forcibly' | 'solicit'
  /** Applies when the type is not given. */
  forceUpdate?: boolean
  [field: string]: unknown
}

export interface Update extends VersionFile {
  downloadUrl: string
  updateType: 'forcibly' | 'solicit'
}

export interface InstalledVersion {
  versionCode: number
  versionName: string
}

/** Updates are only installed from a secure URL, or by the phone's own store and installer. */
const SOURCES = { android: /^(https|market):/, ios: /^(https|itms-appss?|itms-services):/, other: /^https:/ }

/** Looks for a newer version and offers it. With `setupPage` the user asked, and is told when there is none. */
export async function getServerNo(
  installed: InstalledVersion,
  setupPage = false,
  offer: (update: Update) => void,
) {
  const response = await httpRequest({ url: appConfig.appUpdateUrl }).catch(() => undefined)
  if (response?.statusCode !== 200 || !response.data || typeof response.data !== 'object') return

  const file: VersionFile = { ...response.data }
  if (system.platform !== 'android') {
    file.versionCode = file.versionCodeIOS
    file.downloadUrl = file.downloadUrlIOS
  }
  if (!(Number(file.versionCode) > installed.versionCode)) {
    if (setupPage) void showToast('已是最新版本')
    return
  }
  const { downloadUrl, updateType, forceUpdate } = file
  if (!downloadUrl || !SOURCES[system.platform].test(downloadUrl)) return
  offer({ ...file, downloadUrl, updateType: updateType || (forceUpdate ? 'forcibly' : 'solicit') })
}

/** Offers a newer version of the installed app, which the phone's store or installer then takes over. */
export async function promptUpdate(setupPage = false) {
  const installed = await getInstalledVersion()
  if (installed) await getServerNo(installed, setupPage, (update) => void ask(update))
}

async function ask({ versionName, downloadUrl, updateType }: Update) {
  const forced = updateType === 'forcibly'
  const confirmed = await showModal({
    title: '发现新版本',
    content: `${versionName ? `${versionName} 版` : '新版本'}已发布，${forced ? '请更新后继续使用' : '现在更新吗？'}`,
    showCancel: !forced,
    confirmText: '立即更新',
    cancelText: '以后再说',
    outlivesPage: true,
  })
  if (confirmed) openOutside(downloadUrl)
  // A user who returns without the update is asked again.
  if (forced) void ask({ versionName, downloadUrl, updateType })
}
