import { shallowRef, watch } from 'vue'
import {
  getSeckillhallProductList,
  seckillinfoPage,
  type SeckillHall,
  type SeckillInfo,
} from '@/api/campaigns'
import { attempt } from '@/api/errors'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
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

async function fetchCurrentHall(): Promise<Sale | undefined> {
  const halls = listOf(await unwrap(getSeckillhallProductList()))
  const hall = halls.find(({ listSeckillInfo }) => listOf(listSeckillInfo).length)
  return hall && { goods: listOf(hall.listSeckillInfo), hall }
}

/** The hall that a flash-sale block shows. `round` counts the responses, each of which restarts the count-down. */
export function useSeckill(value: () => SeckillValue) {
  const goods = shallowRef<SeckillInfo[]>([])
  const state = shallowRef<{ text: string; outTime: number }>()
  const round = shallowRef(0)
  const begin = useLatest()

  async function load(request: Promise<Sale | undefined>, { timeIsUp = false } = {}) {
    const isLatest = begin()
    const sale = await attempt(request)
    if (!isLatest()) return
    if (sale) {
      goods.value = sale.goods
      state.value = sale.hall && stateOf(sale.hall)
      round.value++
    } else if (timeIsUp) state.value = ENDED
  }

  watch(
    value,
    (now, before) => {
      if (now !== before) goods.value = []
      void load(Number(now.seckillId) > 0 ? fetchHall(now.seckillId!) : fetchCurrentHall())
    },
    { deep: true, immediate: true },
  )

  return { goods, state, round, onTimeUp: () => load(fetchCurrentHall(), { timeIsUp: true }) }
}
