import { createHmac } from 'node:crypto'
import { StoreResponse, unsigned, type Area } from '../../routes'
import { formOf, PICTURE_TYPE } from '../../upload'

interface Policy {
  expiration: string
  conditions: [{ bucket: string }, ...unknown[]]
}

/** The bucket of card-face pictures: takes a form whose policy was signed with the bucket's key. */
const storage: Area = ({ uploads }, env) => ({
  'POST /mallapi/demo/storage': unsigned(async ({ call }) => {
    const form = await formOf(call)
    const field = (name: string) => String(form?.get(name) ?? '')
    const file = form?.get('file')
    const key = field('key')
    const signature = createHmac('sha1', env.VITE_STORAGE_KEY_SECRET).update(field('policy')).digest('base64')
    if (field('OSSAccessKeyId') !== env.VITE_STORAGE_KEY_ID || field('signature') !== signature)
      return new StoreResponse(403, 'SignatureDoesNotMatch')

    const { expiration, conditions } = JSON.parse(Buffer.from(field('policy'), 'base64').toString()) as Policy
    const isDue = Date.parse(expiration) > Date.now() && conditions[0].bucket === env.VITE_STORAGE_BUCKET
    if (!isDue) return new StoreResponse(403, 'AccessDenied: Invalid according to Policy')
    const isLast = [...form!.keys()].at(-1) === 'file'
    if (!key || !file || typeof file === 'string' || !isLast) return new StoreResponse(400, 'InvalidArgument')

    const type = PICTURE_TYPE.test(file.type) ? file.type : 'application/octet-stream'
    uploads.set(key, { type, data: Buffer.from(await file.arrayBuffer()) })
    return new StoreResponse(204)
  }),
})

export default storage
