import { refuse } from '../../protocol'
import type { Area } from '../../routes'

/** Applications for the yearly celebration: one for each membership and each address. */
const invitations: Area = () => {
  const requests: Record<string, unknown>[] = []

  return {
    'POST /mallmarket/yearcelebrationinvite': ({ body }) => {
      const isKnown = requests.some(({ phone, address }) => phone === body.phone || address === body.address)
      if (isKnown) refuse('每个会员身份及地址仅可申请1份邀请函')
      requests.push(body)
    },
  }
}

export default invitations
