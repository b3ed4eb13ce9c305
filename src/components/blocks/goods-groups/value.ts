import type { Spacing, Units } from '@/api/records/blocks'
import type { Flag } from '@/api/records/design'
import type { PriceCutLook } from '@/components/goods/records'
import type { GoodsLayout } from '../goods/value'

export interface GroupTab {
  /** The title: "2" as a picture, else the name. */
  titleStyle?: Flag
  name?: string
  iconPath?: string
  selectedIconPath?: string
  /** The subtitle, in the same way; none without a style. */
  titleStyle1?: Flag
  name1?: string
  iconPath1?: string
  selectedIconPath1?: string
  itemWidth?: Units
  pageSize?: number | string
  contentSet?: GoodsLayout & {
    /** "1" the hand-picked goods, "2" goods groups, "3" the recommendations of the scene `airecType`. */
    contentStyle?: number | string
    airecType?: string
  }
}

export interface GoodsGroupsValue extends Spacing, PriceCutLook {
  navButtons?: GroupTab[]
  /** "1": the tabs show a load-more button and do not page. */
  loadingWay?: Flag
  /** The block asks its page for the lottery pop-up. */
  isShowLottery?: Flag
  /** "2": every tab shows rows in the red-packet style. */
  activityType?: number | string
  /** Behind the tab row, and behind the goods. */
  background?: string
  background1?: string
  textColor?: string
  selectTextColor?: string
  textSize?: Units
  selectTextSize?: Units
  itemSpace?: Units
}
