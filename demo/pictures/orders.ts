import { renderSVG } from 'uqr'
import type { Pictures } from '.'
import { art } from './art'
import { box, picture } from './shapes'

const memberGroup = () =>
  picture(400, 400, renderSVG('https://chat.qinghe.example/groups/members', { border: 2 }))

export default {
  'orders/member-group': memberGroup,
  'orders/avatars/*': (name) => picture(120, 120, box(0, 0, 120, 120, '#f7f0e8'), art(name, 18, 18, 84)),
} satisfies Pictures

export const fileHost = {
  // The app's fallback for the member group's code.
  'car/微信图片_20221130105430': memberGroup,
} satisfies Pictures
