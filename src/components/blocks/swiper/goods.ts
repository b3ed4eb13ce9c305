import { computed, watch } from 'vue'
import { usePagedList } from '@/composables/paged-list'
import { listOf, numberOf } from '@/utils/values'
import { fetchGroupGoods } from '../goods/groups'
import type { SwiperValue } from './value'

const PICKED = 1
const GROUPS = 7
const COUNTED = 2

const PAGE_SIZE = 10
/** Of a longer list of hand-picked goods only the first page shows. */
const MOST_PICKED = 20

/** The goods of a swiper: those that the designer has picked, or the goods of some groups, page by page. */
export function useSwiperGoods(value: () => SwiperValue) {
  const source = computed(() => Number(value().goodsFromType))
  /** The exact number of goods; 0 for all. */
  const count = computed(() => (Number(value().goodsStyle) === COUNTED ? numberOf(value().goodsPuantity) : 0))

  const groups = usePagedList((page) => fetchGroupGoods(value().groupingList, page), {
    size: () => count.value || PAGE_SIZE,
    loadOn: 'demand',
  })
  watch(value, () => source.value === GROUPS && groups.restart(), { deep: true, immediate: true })

  const goodsList = computed(() => {
    if (source.value === GROUPS) return groups.entries
    const picked = source.value === PICKED ? listOf(value().goodsList) : []
    return picked.length > MOST_PICKED
      ? picked.slice(0, value().isSwiper ? PAGE_SIZE + 1 : PAGE_SIZE)
      : picked
  })

  const state = computed(() => {
    const isWhole = source.value !== GROUPS || (count.value > 0 && groups.state === 'more')
    return isWhole ? 'ended' : groups.state
  })

  const getGroupsGoods = () => void (state.value !== 'ended' && groups.more())

  return { goodsList, state, getGroupsGoods }
}
