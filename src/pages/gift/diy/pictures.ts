import { ReportedError } from '@/api/errors'
import { uploadFile } from '@/api/object-storage'
import { whileShowing } from '@/app/dialogs'
import { showToast } from '@/platform/dialogs'
import { releaseFile } from '@/platform/files'

/** Runs a step on a picture. If it fails, the user is told and can try again; the code that waits for it just ends. */
export async function orTell<Result>(step: Promise<Result>, message: string | ((reason: Error) => string)) {
  try {
    return await step
  } catch (reason) {
    const text = typeof message === 'string' ? message : message(reason as Error)
    void showToast(text)
    throw new ReportedError(text, { cause: reason })
  }
}

/** Uploads a picture that the app made, and frees the memory of its file. */
export async function uploadPicture(path: string, sign = '上传图片中...') {
  const url = await orTell(whileShowing(sign, uploadFile(path, 'mall')), '图片上传失败，请重试')
  releaseFile(path)
  return url
}
