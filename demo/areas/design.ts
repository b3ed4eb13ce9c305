import { microPages } from '../design/micro-pages'
import { tabs } from '../design/tabs'
import { Refusal } from '../protocol'
import type { Area } from '../routes'

const design: Area = ({ content }) => ({
  'GET /mallapi/pagedevise/detail': ({ query }) =>
    [...tabs, ...microPages, ...content.pages].find(({ id }) => id === query.id),

  /** The store's codes are web addresses that end in the id of a designed page, or that activate a gift card. */
  'GET /mallapi/qrcodequery/query': ({ query }) => {
    const [, activation] = query.url.split('/cfshop-h5/ma/giftCardActivation?')
    if (activation) return `/pages/gift/new-card/index?${activation}`
    const page = microPages.find(({ id }) => query.url.endsWith(`/p/${id}`))
    if (!page) throw new Refusal(1, '无法识别这个二维码')
    return `/pages/micro-page/index?id=${page.id}`
  },
})

export default design
