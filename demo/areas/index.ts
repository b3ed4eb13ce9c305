import type { Area } from '../store'
import { activities } from './activities'
import { addresses } from './addresses'
import { articleArea } from './articles'
import { campaigns } from './campaigns'
import { cart } from './cart'
import { design } from './design'
import { errors } from './errors'
import { goodsArea } from './goods'
import { marketing } from './marketing'
import { orderArea } from './orders'
import { popUps } from './pop-ups'
import { theme } from './theme'
import { users } from './users'

export const areas: Area[] = [
  theme,
  design,
  users,
  addresses,
  goodsArea,
  cart,
  articleArea,
  activities,
  marketing,
  campaigns,
  popUps,
  orderArea,
  errors,
]
