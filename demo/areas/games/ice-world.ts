import type { IceSignUp } from '@/api/ice-world'
import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import { perMember } from '../../state/basics'

/** The winter event takes one sign-up of each member. */
const iceWorld: Area = () => {
  const signUps = perMember((): { form?: IceSignUp } => ({}))

  return {
    'GET /mallmarket/ice/info': ({ member }) => signUps(member()).form,

    'POST /mallmarket/ice/register': ({ member, body }) => {
      const mine = signUps(member())
      const { userName, sex, phone, address } = body as unknown as IceSignUp
      if (mine.form) refuse('您已报名')
      if (!userName || !address || phone !== member().phone) refuse('报名信息有误')
      mine.form = { userName, sex, phone, address }
      return true
    },
  }
}

export default iceWorld
