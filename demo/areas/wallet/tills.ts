import { refuse } from '../../protocol'
import type { Area } from '../../routes'

/** The keys of the codes that the tills show. Any other has expired. */
const CONSENT = '88001'
const LOGIN = '88002'

const area: Area = ({ members }) => ({
  'POST /vrm-customer-admin/cfpos/authQrCode': ({ body }) => {
    if (body.authKey !== CONSENT) refuse('二维码已失效，请让收银员刷新')
    if (!members.ofPhone(String(body.mobile))) refuse('会员不存在')
  },

  'POST /vrm-customer-admin/cfpos/custQrCode': ({ body }) => {
    if (body.authKey !== LOGIN) refuse('二维码已失效，请重新扫码')
    if (!members.all.some(({ erpCid }) => String(erpCid) === String(body.custId))) refuse('会员不存在')
  },

  'POST /vrm-customer-api/rest?method=vrm.customer.custgrade': ({ member }) => ({
    grade: member().erpCustType,
  }),
})

export default area
