import { idsAfter, perMember, removeFrom, timeText } from './basics'
import type { Member } from './members'

export const FavouriteType = { Goods: '1', Shop: '2' } as const

export interface Favourite {
  id: string
  type: string
  /** The id of the goods or the shop. */
  relationId: string
  createTime: string
}

/** Each member's favourite goods and followed shops, newest first. */
export function createFavourites() {
  const of = perMember<Favourite[]>(() => [])
  const nextId = idsAfter(2001000000000000000n)

  const find = (viewer: Member | undefined, type: string, relationId: string) =>
    viewer && of(viewer).find((each) => each.type === type && each.relationId === relationId)

  return {
    of,
    find,

    add(member: Member, type: string, relationId: string): Favourite {
      const known = find(member, type, relationId)
      if (known) return known
      of(member).unshift({ id: nextId(), type, relationId, createTime: timeText() })
      return of(member)[0]
    },

    remove: (member: Member, ids: unknown[]) =>
      removeFrom(of(member), ({ id }) => ids.map(String).includes(id)),
  }
}

/** The goods that each member looked at, newest first, each once. */
export function createFootprints() {
  const of = perMember<{ id: string; spuId: string; createTime: string }[]>(() => [])
  const nextId = idsAfter(2002000000000000000n)

  return {
    of,

    add(member: Member, spuId: string, createTime = timeText()) {
      removeFrom(of(member), (each) => each.spuId === spuId)
      of(member).unshift({ id: nextId(), spuId, createTime })
    },
  }
}
