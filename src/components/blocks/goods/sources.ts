import { computed, ref, watch } from 'vue'
import { userCollectPage } from '@/api/favourites'
import { goodsPage } from '@/api/goods'
import type { GoodsSpu } from '@/api/records/goods'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { getRecommendList, getRecSpuCodeByUserId } from '@/api/search'
import { useMixedFeed } from '@/components/feed/feed'
import { usePagedFeed } from '@/composables/paged-feed'
import type { ListPage, PageRequest } from '@/composables/paged-list'
import { getUserInfo } from '@/store/user'
import { isUserLogin } from '@/utils/login'
import { listOf, numberOf } from '@/utils/values'
import { fetchGroupGoods } from './groups'
import { capacityOf, MIXED_FEED, Source, type GoodsLayout } from './value'

const FIXED_QUANTITY = 2
const PAGE_SIZE = 20
const FOLLOWED_PAGE_SIZE = 40
/** A longer hand-picked list is shown in steps. */
const MOST_AT_ONCE = 20
const STEP = 10

const isFixed = (value: GoodsLayout) => Number(value.goodsStyle) === FIXED_QUANTITY

function pageSizeOf(value: GoodsLayout) {
  const source = Number(value.goodsFromType)
  if (source === Source.Followed) return FOLLOWED_PAGE_SIZE
  return (source === Source.Groups && isFixed(value) && numberOf(value.goodsPuantity)) || PAGE_SIZE
}

async function fetchGoods(
  value: GoodsLayout,
  shopId: Id,
  page: PageRequest,
): Promise<ListPage<GoodsSpu> | undefined> {
  const source = Number(value.goodsFromType)
  const paging = { searchCount: false, ...page, ascs: '' }

  switch (source) {
    case Source.Recommended:
      return { records: await unwrap(getRecommendList({ sceneId: 'sy101', returnCount: 20 })), hasMore: true }
    case Source.ShopNewest:
    case Source.ShopBestSellers: {
      const query = { ...paging, descs: source === Source.ShopNewest ? 'create_time' : 'sale_num', shopId }
      return Number(shopId) > 0 ? unwrap(goodsPage(query)) : undefined
    }
    case Source.ForUser: {
      const id = getUserInfo()?.id
      const records = await unwrap(getRecSpuCodeByUserId({ userId: Number(id) > 0 ? id! : 0, count: 40 }))
      return { records, hasMore: false }
    }
    case Source.Followed: {
      // A guest follows no goods, and the response would ask for a sign-in.
      if (!isUserLogin()) return undefined
      const query = { ...paging, descs: 'create_time', type: 1 }
      const found = await unwrap(userCollectPage(query))
      // A favourite whose goods are gone still counts for paging; the block leaves it out by its missing id.
      return {
        total: found?.total,
        records: listOf(found?.records).map(({ goodsSpu }) => goodsSpu ?? ({} as GoodsSpu)),
      }
    }
    case Source.Groups:
      return fetchGroupGoods(value.groupingList, page)
    default:
      return undefined
  }
}

/** The goods of a goods block. They are kept here, never in the designer's record; a new record starts at page 1. */
export function useBlockGoods(value: () => GoodsLayout, shopId: () => Id) {
  const isFeed = computed(() => value().showType === MIXED_FEED)
  const isPicked = computed(() => !isFeed.value && Number(value().goodsFromType) === Source.Picked)

  const feed = useMixedFeed({ businessType: () => value().businessType, loadOn: 'demand' })
  const fetched = usePagedFeed((page) => fetchGoods(value(), shopId(), page), {
    size: () => pageSizeOf(value()),
    capacity: () => capacityOf(value()),
    filter: ({ id }) => id !== undefined,
    loadOn: 'demand',
  })
  const list = computed(() => (isFeed.value ? feed.list : fetched.list))
  const steps = ref(1)

  function start() {
    steps.value = 1
    void list.value.restart()
  }
  watch([value, shopId], start, { immediate: true })

  const goodsList = computed(() => {
    if (!isPicked.value) return list.value.entries
    const picked = listOf(value().goodsList)
    if (picked.length <= MOST_AT_ONCE || isFixed(value())) return picked
    return picked.slice(0, steps.value * (Number(value().isSwiper) ? STEP + 1 : STEP))
  })

  const state = computed(() => {
    if (isPicked.value) return goodsList.value.length < listOf(value().goodsList).length ? 'more' : 'ended'
    return isFixed(value()) && list.value.state === 'more' ? 'ended' : list.value.state
  })

  function more() {
    if (isPicked.value) steps.value++
    else if (state.value !== 'ended') void list.value.more()
  }

  return { goodsList, state, more, isFeed, firstPageLength: feed.firstPageLength }
}
