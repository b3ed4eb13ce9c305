import { unsigned, type Area } from '../routes'
import { keepUpload } from '../upload'

const uploadArea: Area = ({ uploads }) => ({
  'POST /mallapi/file/upload': unsigned(async ({ call }) => ({
    link: await keepUpload(uploads, call, 'file'),
  })),
})

export default uploadArea
