import { computed, reactive, ref, shallowRef, watch } from 'vue'
import {
  getSeckillCategory,
  seckillhallList,
  seckillinfoPage,
  type SeckillCategory,
  type SeckillHall,
  type SeckillInfo,
} from '@/api/campaigns'
import { attempt } from '@/api/errors'
import { unwrap } from '@/api/request'
import { useLatest } from '@/composables/latest'
import { scheduleLoad } from '@/composables/load-on'
import { useNavigation } from '@/composables/navigation'
import { useStoreDay } from '@/composables/when-due'
import { onShow, type Query } from '@/platform/pages'
import { storeTime } from '@/utils/date'
import { filterForm } from '@/utils/text'
import { listOf, numberOf } from '@/utils/values'
import { openingHall, soldShare } from '../halls'
import { usePhases } from './phases'
import { useHallStay } from './stay'

const GOODS_PAGE = { searchCount: false, current: 1, size: 100, ascs: 'sort', descs: '' }

/** Today's halls of the chosen category, and the goods of one of them. */
export function useSales({ id, categoryId = id, shopId, seckillHallId }: Query) {
  const categories = shallowRef<SeckillCategory[]>([])
  /** The request for them has ended. A store may have none. */
  const knowsCategories = ref(false)
  const category = shallowRef<SeckillCategory>()
  /** True until the user chooses a category: so long, the one in the link counts. */
  const isAsLinked = ref(true)
  const halls = shallowRef<SeckillHall[]>([])
  const hall = shallowRef<SeckillHall>()
  const goods = shallowRef<SeckillInfo[]>([])
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  /** Whether today's halls have loaded since the last refresh. */
  const isLoaded = ref(false)

  const { phase, show } = usePhases(halls)
  const shownPhase = computed(() => hall.value && phase(hall.value))
  const { enterHall, leaveHall, reportClick, reportShare } = useHallStay()
  const begin = useLatest()
  const { isOnTop } = useNavigation()
  const day = useStoreDay()
  let shownDay = day.value

  async function loadGoods(of: SeckillHall) {
    const isLatest = begin()
    goods.value = []
    state.value = 'loading'
    // In links from the personal tab's advert, `id` is that of an item, not of a category, so it can't be a filter.
    const isCategory = isAsLinked.value && categories.value.some((each) => String(each.id) === categoryId)
    const filter = filterForm({ categoryId: isCategory ? categoryId : undefined, shopId })
    const page = await attempt(unwrap(seckillinfoPage({ seckillHallId: of.id, ...GOODS_PAGE, ...filter })))
    if (!isLatest()) return
    goods.value = listOf(page?.records)
    state.value = page === undefined ? 'failed' : 'ready'
  }

  function open(next: SeckillHall) {
    hall.value = next
    enterHall(next)
    return loadGoods(next)
  }

  async function loadHalls() {
    const isLatest = begin()
    shownDay = day.value
    leaveHall()
    halls.value = []
    hall.value = undefined
    goods.value = []
    state.value = 'loading'
    const now = storeTime()
    const today = now.format('YYYY-MM-DD')
    const chosen = numberOf(category.value?.id) > 0 ? { categoryId: category.value!.id } : {}
    const response = await attempt(
      unwrap(seckillhallList({ curDate: today, ...chosen })).then((list) => listOf(list)),
    )
    if (!isLatest()) return
    state.value = response ? 'ready' : 'failed'
    if (!response) return
    show(response)
    isLoaded.value = true
    const hallId = isAsLinked.value && categoryId ? seckillHallId : undefined
    const first = openingHall(response, { hallId, today, hour: now.hour() })
    if (first) await open(first)
  }

  async function start() {
    const isLatest = begin()
    state.value = 'loading'
    const found = listOf(await attempt(unwrap(getSeckillCategory())))
    if (!isLatest()) return
    categories.value = found
    knowsCategories.value = true
    category.value = found.find((each) => String(each.id) === categoryId) ?? found.at(0)
    await loadHalls()
  }
  scheduleLoad(start, {})

  /** On a new day, loads the new halls. The hall in the link no longer counts. */
  function followDay() {
    if (day.value === shownDay || !isOnTop()) return
    isAsLinked.value = false
    void loadHalls()
  }
  watch(day, followDay)
  onShow(followDay)

  return reactive({
    categories,
    knowsCategories,
    category,
    halls,
    hall,
    goods,
    state,
    isLoaded,
    phase,
    shareOf: (item: SeckillInfo) => (shownPhase.value === 'announced' ? 0 : soldShare(item)),
    isOver: computed(() => shownPhase.value === 'ended'),
    reportClick,
    reportShare,

    chooseHall(next: SeckillHall) {
      leaveHall()
      return open(next)
    },

    chooseCategory(next: SeckillCategory) {
      if (next === category.value) return
      isAsLinked.value = false
      category.value = next
      void loadHalls()
    },

    retry: () => (hall.value ? loadGoods(hall.value) : loadHalls()),

    refresh() {
      isLoaded.value = false
      // The categories may have failed, or may still be loading.
      void (category.value ? loadHalls() : start())
    },
  })
}
