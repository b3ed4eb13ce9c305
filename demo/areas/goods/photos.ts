import { pageOf } from '../../paging'
import { unsigned, type Area } from '../../routes'
import { idsAfter, inDays, perMember, removeFrom, timeText } from '../../state/basics'
import type { Member } from '../../state/members'
import { keepUpload } from '../../upload'

const dayOf = (time: string) => time.slice(0, 10)

const photos: Area = ({ catalogue, footprints, members, prices, uploads }) => {
  const taken = perMember<{ id: string; date: string; picUrl: string }[]>(() => [])
  const nextId = idsAfter(2101000000000000000n)
  const record = (member: Member, picUrl: string, time = timeText()) =>
    taken(member).unshift({ id: nextId(), date: dayOf(time), picUrl })

  for (const [id, days] of [
    ['5014', -6],
    ['5008', -2],
    ['5027', -2],
  ] as const) {
    record(members.first, catalogue.get(id).picUrls[1], inDays(days))
  }

  /** The store recognises its own pictures. Any other looks like the first shop's goods to it. */
  function lookalikes(picUrl: unknown, viewer?: Member) {
    const shown =
      catalogue.goods.find(({ picUrls }) => picUrls.includes(String(picUrl))) ?? catalogue.goods[0]
    const others = catalogue.listed().filter((goods) => goods.shop === shown.shop && goods !== shown)
    return [shown, ...others.slice(0, 5)].map((goods) => prices.priced(goods, viewer))
  }

  return {
    'POST /mallapi/imageSearch/searchImageByPic': unsigned(async ({ call }) => {
      const picUrl = await keepUpload(uploads, call, 'img')
      const viewer = members.ofToken(String(call.headers['third-session'] ?? ''))
      if (viewer) record(viewer, picUrl)
      return { code: 0, data: lookalikes(picUrl, viewer) }
    }),

    'POST /mallapi/imageSearch/searchImageByUrl': ({ body, user }) => lookalikes(body.picUrl, user),

    'GET /mallapi/imageSearch/userFoot': ({ member, query }) =>
      pageOf(
        footprints.of(member()).map(({ spuId, createTime }) => ({
          date: dayOf(createTime),
          picUrl: catalogue.find(spuId)?.picUrls[0],
        })),
        query,
      ),

    'GET /mallapi/imageSearch/photoRecord': ({ member, query }) => pageOf(taken(member()), query),

    'POST /mallapi/imageSearch/remove': ({ member, body }) =>
      removeFrom(taken(member()), ({ id }) => (body.ids as string[]).includes(id)),
  }
}

export default photos
