import { ref } from 'vue'
import {
  cancel as removeFace,
  getCollectList,
  getDiyCollectCard as saveFace,
  type CardType,
} from '@/api/card-faces'
import { attempt } from '@/api/errors'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import { listOf } from '@/utils/values'

export interface Face {
  content: string
  cardType: CardType
  cardFaceId?: Id
}

const NEWEST = 50

const newestFaces = async (cardType: CardType) =>
  listOf((await unwrap(getCollectList({ current: 1, pageSize: NEWEST, cardType })))?.records)

/** Whether the server has the face among the user's saved ones; undefined when it can't be told. */
export async function isFaceSaved({ content, cardType }: Face) {
  const faces = await attempt(newestFaces(cardType))
  if (!faces) return undefined
  return faces.some((face) => face.content === content) || (faces.length < NEWEST ? false : undefined)
}

/** A face that was made from a photo has no id until it is saved. */
async function remove({ content, cardType, cardFaceId }: Face) {
  const id = cardFaceId || (await newestFaces(cardType)).find((face) => face.content === content)?.id
  if (id) await unwrap(removeFace(id))
}

/** The heart on a face: saves it, or takes it out of the saved faces. Each face has its own request running. */
export function useFaceSaving() {
  const running = ref<string[]>([])

  /** Resolves with whether the face is saved now. */
  async function toggle(face: Face, isSaved: boolean): Promise<boolean> {
    if (running.value.includes(face.content)) return isSaved
    running.value = [...running.value, face.content]
    const change = isSaved ? remove(face) : unwrap(saveFace(face))
    const isDone = (await attempt(change.then(() => true))) ?? false
    // A lost response or a refusal: the face may be saved, or gone, all the same.
    const result = isDone ? !isSaved : ((await isFaceSaved(face)) ?? isSaved)
    running.value = running.value.filter((content) => content !== face.content)
    if (result === isSaved) void showToast('操作失败，请重试')
    else void showToast(result ? '收藏成功' : '取消成功', { icon: 'success' })
    return result
  }

  return { toggle }
}
