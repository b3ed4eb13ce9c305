import { shallowRef, watch } from 'vue'
import {
  getSeckillhallProductList,
  seckillinfoPage,
  type SeckillHall,
  type SeckillInfo,
} from '@/api/campaigns'
import { attempt, withoutWords } from '@/api/errors'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { useDelay } from '@/composables/delay'
import { useLatest } from '@/composables/latest'
import { onShow } from '@/platform/pages'
import { listOf } from '@/utils/values'
import type { SeckillValue } from './value'

interface Sale {
  goods: SeckillInfo[]
  hall?: SeckillHall
}

const ENDED = { text: '已结束', outTime: -1 }

function stateOf({ beginSecond, remainSecond }: SeckillHall) {
  if (Number(beginSecond) > 0) return { text: '距离开始', outTime: Number(beginSecond) * 1000 }
  if (Number(remainSecond) > 0) return { text: '距离结束还有', outTime: Number(remainSecond) * 1000 }
  return ENDED
}

async function fetchHall(seckillHallId: Id): Promise<Sale> {
  const query = { seckillHallId, searchCount: false, current: 1, size: 30, ascs: 'sort', descs: '' }
  const goods = listOf((await unwrap(seckillinfoPage(query)))?.records)
  return { goods, hall: goods[0]?.seckillHall ?? undefined }
}

/** Null when no hall is on. The hall `id` is preferred until it has ended: a sale that begins keeps its goods. */
async function fetchCurrentHall(id?: Id): Promise<Sale | null> {
  const halls = listOf(await unwrap(getSeckillhallProductList())).filter(
    ({ listSeckillInfo }) => listOf(listSeckillInfo).length,
  )
  const open = halls.filter((one) => stateOf(one) !== ENDED)
  const hall = open.find((one) => String(one.id) === String(id)) ?? open[0] ?? halls[0]
  return hall ? { goods: listOf(hall.listSeckillInfo), hall } : null
}

/** All phones ask when a sale begins. After a failure each waits about this many ms, and longer every time. */
const FIRST_PAUSE = 2000
const LONGEST_PAUSE = 60_000

/** The hall that a flash-sale block shows. `round` counts the responses, each of which restarts the count-down. */
export function useSeckill(value: () => SeckillValue) {
  const goods = shallowRef<SeckillInfo[]>([])
  const state = shallowRef<{ text: string; outTime: number }>()
  const round = shallowRef(0)
  const begin = useLatest()
  const delay = useDelay()

  function show(sale: Sale) {
    goods.value = sale.goods
    state.value = sale.hall && stateOf(sale.hall)
    round.value++
  }

  /** Asks until the server responds. `first` is the first request, if its failure is to be told. */
  async function load(send: () => Promise<Sale | null>, first = withoutWords(send)) {
    const isLatest = begin()
    let sale = await attempt(first)
    for (let pause = FIRST_PAUSE; sale === undefined; pause = Math.min(2 * pause, LONGEST_PAUSE)) {
      await delay((0.5 + Math.random()) * pause)
      if (!isLatest()) return undefined
      sale = await attempt(withoutWords(send))
    }
    if (sale && isLatest()) show(sale)
    return isLatest() ? sale : undefined
  }

  /** Only the server ends a sale. Until it responds, the block stays as it is. */
  async function onTimeUp() {
    const sale = await load(() => fetchCurrentHall(value().seckillId))
    if (sale === null) state.value = ENDED
  }
  // The next one may have begun since. A hall that the page's designer has chosen stays when it is over.
  onShow(() => void (state.value === ENDED && !(Number(value().seckillId) > 0) && onTimeUp()))

  watch(
    value,
    (now, before) => {
      if (now !== before) goods.value = []
      const send = () => (Number(now.seckillId) > 0 ? fetchHall(now.seckillId!) : fetchCurrentHall())
      void load(send, send())
    },
    { deep: true, immediate: true },
  )

  return { goods, state, round, onTimeUp }
}
