import { randomUUID } from 'node:crypto'
import { refuse, type Call } from '../protocol'
import { unsigned, type Area } from '../routes'

/** Anything else is served as plain bytes, so that an upload can never run as a page. */
const PICTURE_TYPE = /^image\/(png|jpeg|gif|webp)$/

async function fileOf({ bytes, headers }: Call) {
  const body = new Response(new Uint8Array(bytes), {
    headers: { 'Content-Type': headers['content-type'] ?? '' },
  })
  const file = (await body.formData().catch(() => undefined))?.get('file')
  return file && typeof file !== 'string' && file.size ? file : refuse('请选择要上传的文件')
}

const uploadArea: Area = ({ uploads }) => ({
  'POST /mallapi/file/upload': unsigned(async ({ call }) => {
    const file = await fileOf(call)
    const [type = 'application/octet-stream', extension = 'jpg'] = PICTURE_TYPE.exec(file.type) ?? []
    const path = `uploads/${randomUUID()}.${extension}`
    uploads.set(path, { type, data: Buffer.from(await file.arrayBuffer()) })
    return { link: `/pictures/${path}` }
  }),
})

export default uploadArea
