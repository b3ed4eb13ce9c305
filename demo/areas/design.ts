import type { DesignedPage, PageSettings } from '@/api/records/design'
import { campaignPages } from '../design/campaigns'
import { microPages } from '../design/micro-pages'
import { homeSettings } from '../design/selling'
import { tabs } from '../design/tabs'
import { refuse } from '../protocol'
import type { Area } from '../routes'

const withSettings = (page: DesignedPage, settings: PageSettings): DesignedPage => ({
  ...page,
  pageComponent: {
    ...page.pageComponent,
    pageAdvertDialog: { ...page.pageComponent?.pageAdvertDialog, ...settings },
  },
})

const design: Area = ({ content, members }) => ({
  'GET /mallapi/pagedevise/detail': ({ query, user }) => {
    const page = [...tabs, ...microPages, ...campaignPages, ...content.pages].find(
      ({ id }) => id === query.id,
    )
    return page === tabs[0] && user === members.second ? withSettings(page, homeSettings.second) : page
  },

  /** Resolves the store's QR codes: designed pages, gift-card activation, tills and power-bank cabinets. */
  'GET /mallapi/qrcodequery/query': ({ query }) => {
    const [, activation] = query.url.split('/cfshop-h5/ma/giftCardActivation?')
    if (activation) return `/pages/gift/new-card/index?${activation}`
    const [, till] = query.url.split('/cfshop-h5/pos/')
    if (till?.startsWith('agreeauth?')) return `/pages/pos/agreeauth?q=${encodeURIComponent(query.url)}`
    if (till?.startsWith('loginagree?')) return `/pages/pos/${till}`
    const [, cabinet] = query.url.split('/pb?sn=')
    if (cabinet) return `/pages/power-bank/tab/index?code=${cabinet}`
    const page = microPages.find(({ id }) => query.url.endsWith(`/p/${id}`))
    if (!page) refuse('无法识别这个二维码')
    return `/pages/micro-page/index?id=${page.id}`
  },
})

export default design
