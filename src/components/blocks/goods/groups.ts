import { goodsGroupsGet } from '@/api/goods'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import type { PageRequest } from '@/composables/paged-list'
import { listOf } from '@/utils/values'

/** Goods groups as the designer lists them, or their ids already joined by ",". */
export type GroupingList = { id: Id }[] | string

export const groupIds = (groups: GroupingList | undefined) =>
  typeof groups === 'string'
    ? groups
    : listOf(groups)
        .map(({ id }) => id)
        .join()

export const fetchGroupGoods = (groups: GroupingList | undefined, page: PageRequest) =>
  unwrap(
    goodsGroupsGet({ searchCount: false, ...page, ascs: '', descs: '', goodsGroupIds: groupIds(groups) }),
  )
