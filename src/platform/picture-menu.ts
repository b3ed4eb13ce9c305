import { manifest } from '@/config/manifest'
import { savePicture } from './album'
import { fetchAsDataUrl } from './data-url'
import { showActionSheet, showToast } from './dialogs'
import { isDismissed, shareLink } from './share'

/** What a long press on a picture offers where the web view has no such menu of its own. */
export async function showPictureMenu(url: string) {
  const choice = await showActionSheet(['保存图片', '分享图片'])
  if (choice === 0) {
    await fetchAsDataUrl(url)
      .then((picture) => savePicture(picture, manifest.name))
      .then(
        () => showToast('保存成功', { icon: 'success' }),
        () => showToast('保存失败'),
      )
  }
  if (choice === 1) {
    await shareLink({ title: manifest.name, url }).catch((reason) => {
      if (!isDismissed(reason)) void showToast('分享失败')
    })
  }
}
