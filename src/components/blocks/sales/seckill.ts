import { shallowRef, watch } from 'vue'
import {
  getSeckillhallProductList,
  seckillinfoPage,
  type SeckillHall,
  type SeckillInfo,
} from '@/api/campaigns'
import { attempt } from '@/api/errors'
import type { Id } from '@/api/records/result'
import { unwrap, type RequestOptions } from '@/api/request'
import { useDelay } from '@/composables/delay'
import { useLatest } from '@/composables/latest'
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
async function fetchCurrentHall(id?: Id, options?: RequestOptions): Promise<Sale | null> {
  const halls = listOf(await unwrap(getSeckillhallProductList(options))).filter(
    ({ listSeckillInfo }) => listOf(listSeckillInfo).length,
  )
  const hall = halls.find((one) => String(one.id) === String(id) && stateOf(one) !== ENDED) ?? halls[0]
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

  async function load(request: Promise<Sale | null>) {
    const isLatest = begin()
    const sale = await attempt(request)
    if (sale && isLatest()) show(sale)
  }

  /** Only the server ends a sale. Until it responds, the block stays as it is. */
  async function onTimeUp() {
    const isLatest = begin()
    for (let pause = FIRST_PAUSE; ; pause = Math.min(2 * pause, LONGEST_PAUSE)) {
      const sale = await attempt(fetchCurrentHall(value().seckillId, { quiet: true }))
      if (!isLatest()) return
      if (sale) return show(sale)
      if (sale === null) return void (state.value = ENDED)
      await delay((0.5 + Math.random()) * pause)
    }
  }

  watch(
    value,
    (now, before) => {
      if (now !== before) goods.value = []
      void load(Number(now.seckillId) > 0 ? fetchHall(now.seckillId!) : fetchCurrentHall())
    },
    { deep: true, immediate: true },
  )

  return { goods, state, round, onTimeUp }
}
