import type { SwellTask } from '@/api/inflation'
import { ownUrl } from '@/app/links'
import { pageUrl, withQuery, type Page, type ShareCard } from '@/platform/pages'
import { getUserInfo } from '@/store/user'
import { parseJson } from '@/utils/values'

export enum TaskType {
  Invite = 2,
  Browse,
  Points,
  Order,
}

const STATE_NAMES: Record<number, string | undefined> = { 2: '去邀请', 3: '去浏览', 4: '兑换', 5: '去下单' }

interface TaskConfig {
  icon?: string
  shareTitle?: string
  sharePic?: string
  /** 2: browse the goods of `goodsGroupIds`; anything else: browse the task's shop. */
  viewType?: number | string
  /** In seconds. */
  viewTime?: number | string
  goodsGroupIds?: string
  consumePoints?: number | string
  pageUrl?: string
}

export const readTask = (task: SwellTask) => ({
  ...task,
  type: Number(task.stageType) as TaskType,
  stateName: STATE_NAMES[Number(task.stageType)],
  config: parseJson<TaskConfig>(task.typeConfig) ?? {},
})

export type Task = ReturnType<typeof readTask>

/** The channel under which invited users register. */
export const CHANNEL = 'couponInflate'

/** The share card of an invite task. Its path names this user in place of the friend whose link was followed. */
export function invitationCard({ id, config }: Task, page: Page, headImg = ''): ShareCard {
  const invitation = { newUser: CHANNEL, shareId: id, sharer_user_code: getUserInfo()?.userCode || undefined }
  return {
    path: withQuery(`/${page.route}`, { ...page.options, ...invitation }),
    title: config.shareTitle || '点击卡片，助我一臂之力！优惠券马上就要到手了~',
    imageUrl: config.sharePic || headImg,
  }
}

/** What the page for browsing goods is opened with. */
export interface BrowseParam extends Pick<TaskConfig, 'viewTime' | 'goodsGroupIds'> {
  userTaskId: SwellTask['id']
  subTitle?: string
  /** The game's page. */
  url: string
  route: string
}

const BROWSE_GOODS = 2

export function browseUrl({ id, shopId, subTitle, config }: Task, { route, options }: Page) {
  const { viewType, viewTime, goodsGroupIds } = config
  if (Number(viewType) !== BROWSE_GOODS) {
    return pageUrl('/pages/shop/shop-detail/index', { id: shopId, swellTaskId: id, swellViewTime: viewTime })
  }
  const url = withQuery(route, { id: options.scene?.split('&')[0] || options.id })
  const param: BrowseParam = { userTaskId: id, viewTime, goodsGroupIds, url, route, subTitle }
  return ownUrl(pageUrl('/pages/swellBrowse/swellBrowse', { browseParam: JSON.stringify(param) }))
}
