import { randomInt } from 'node:crypto'
import type { Area } from '../../routes'

/** The member code. */
const area: Area = () => {
  return {
    'GET /mallapi/userinfo/getCardList': ({ member }) => {
      const code = `${member().erpCardno}${randomInt(1e5, 1e6)}`
      return JSON.stringify({
        vipCardMessageList: [{ qrcode: `QH${code}`, barcode: code, cust_type: member().erpCustType }],
      })
    },
  }
}

export default area
