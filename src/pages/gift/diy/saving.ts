import {
  cancel as removeFace,
  getCollectList,
  getDiyCollectCard as saveFace,
  type CardType,
} from '@/api/card-faces'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { useStep } from '@/composables/step'
import { showToast } from '@/platform/dialogs'
import { targets } from '@/store/targets'
import { listOf } from '@/utils/values'

export interface Face {
  content: string
  cardType: CardType
  cardFaceId?: Id
}

const SIZE = 50

/** Searches all pages of the saved faces for the one with this picture. */
async function findSaved({ content, cardType }: Face) {
  for (let current = 1; ; current++) {
    const page = await unwrap(getCollectList({ current, pageSize: SIZE, cardType }))
    const faces = listOf(page?.records)
    const found = faces.find((face) => face.content === content)
    if (found || faces.length < SIZE) return found
  }
}

export const isFaceSaved = (face: Face) => findSaved(face).then(Boolean)

/** Until a face is saved, its id is at most that of its background. */
async function remove(face: Face) {
  const id = (await findSaved(face))?.id ?? face.cardFaceId
  if (id) await unwrap(removeFace(id))
}

/** The heart on a face: saves the face, or removes it from the saved ones. `changed` is called with the new state. */
export function useFaceSaving(changed: (face: Face, isSaved: boolean) => unknown) {
  const step = (isSaved: boolean, send: (face: Face) => Promise<unknown>) => {
    return useStep({
      on: ({ cardType, content }: Face) => targets.cardFace(`${cardType} ${content}`),
      send: (face) => send(face).then(() => face),
      note: (face) => face,
      // The heart only offers what is not so yet.
      find: async ({ note: face }) => ((await isFaceSaved(face)) === isSaved ? face : undefined),
      failed: () => showToast('操作失败，请重试'),
      done(face) {
        changed(face, isSaved)
        void showToast(isSaved ? '收藏成功' : '取消成功', { icon: 'success' })
      },
      said: isSaved ? '卡面已收藏' : '已取消收藏卡面',
    })
  }
  const { submit: save } = step(true, (face) => unwrap(saveFace(face)))
  const { submit: drop } = step(false, remove)

  return { save, toggle: (face: Face, isSaved: boolean) => (isSaved ? drop(face) : save(face)) }
}
