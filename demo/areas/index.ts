import type { Area } from '../store'
import { cart } from './cart'
import { design } from './design'
import { goodsArea } from './goods'
import { theme } from './theme'
import { users } from './users'

export const areas: Area[] = [theme, design, users, goodsArea, cart]
