import type { Advert } from '@/api/adverts'
import { signedCall } from '@/api/call'
import { advertCall, designCall, goodsCall, homeDesignId, themeCall } from '@/api/first-calls'
import type { DesignedPage } from '@/api/records/design'
import type { GoodsSpu } from '@/api/records/goods'
import type { Id } from '@/api/records/result'
import { FIRST_FRAME, picturesOf } from '@/components/designed/list/pictures'
import { sendAhead } from '@/platform/exchange'
import { addressInUrl, parseUrl, type Query } from '@/platform/pages/url'
import { isStorageWhole } from '@/platform/storage'
import { namedIn } from '@/utils/scene'
import { listOf } from '@/utils/values'
import { earlyPages, type FirstRequest } from './early-pages'
import { slidesOf } from './pages/goods/goods-detail/slides'

/*
 * Sends the first page's requests while the browser is still loading the app, which then takes their responses over.
 * The build puts this script into index.html, so import only small files: nothing with Vue or the native bridge.
 */

/** Sends a request, and fetches the pictures that its response names. */
function ask<Data>(call: Parameters<typeof signedCall>, pictures: (data: Data) => string[] = () => []) {
  sendAhead(signedCall(...call))
    .then(async (response) => {
      const { data } = JSON.parse(await response.text()) as { data?: Data | null }
      for (const src of data ? pictures(data) : []) Object.assign(new Image(), { src })
    })
    .catch(() => {}) // The app handles the failure.
}

const askForDesign = (id?: Id) =>
  id &&
  ask<DesignedPage>([...designCall(id)], ({ pageComponent }) =>
    picturesOf(listOf(pageComponent?.componentsList).slice(0, FIRST_FRAME)),
  )

const FIRST_REQUESTS: Record<FirstRequest, (query: Query) => void> = {
  'tab design'() {
    askForDesign(homeDesignId())
    ask<Advert>([...advertCall({ bigClass: 'OPEN_ADV' })], ({ imgUrl }) => (imgUrl ? [imgUrl] : []))
  },
  design: (query) => askForDesign(namedIn(query, query.id)),
  goods(query) {
    const { skuId, customerGoodsId, sharer_user_code: scene = '', gdt_vid: clickId = '' } = query
    const id = namedIn(query, query.id)
    if (id) {
      ask<GoodsSpu>([...goodsCall({ id, skuId, customerGoodsId, scene, clickId })], (goods) =>
        slidesOf(goods).slice(0, 1),
      )
    }
  },
}

if (!launch.trouble && isStorageWhole()) {
  const { fullPath, query } = parseUrl(addressInUrl() || '/pages/home/index')
  ask([...themeCall])
  const [, page] = Object.entries(earlyPages).find(([route]) => route === fullPath.split('?')[0]) ?? []
  if (page?.firstRequest) FIRST_REQUESTS[page.firstRequest](query)
}
