import type { Area } from '../store'

export const users: Area = ({ members }) => ({
  'GET /mallapi/userinfo': ({ member }) => members.signIn(member()),
})
