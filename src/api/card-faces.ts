import { segment } from './parts'
import type { GoodsSpu } from './records/goods'
import type { Amount, Id, Records } from './records/result'
import { requestApi } from './request'

/* Card faces of the user's own design, and the gift orders that carry them */

const FACES = '/mallapi/cardFaceDiy'

type CardFace = Record<string, unknown>
/** 1: physical, 2: electronic. */
type CardType = 1 | 2

interface FacePage {
  current: number
  pageSize: number
}

export const getDiyThemeBg = (query?: { categoryId?: Id }) =>
  requestApi<{ cardFaceList?: CardFace[]; categoryList?: { id: Id; categoryName: string }[] }>(
    `${FACES}/face-info`,
    'get',
    query,
  )

export const getDiyBg = () => requestApi<CardFace[]>(`${FACES}/face-info/diy`, 'get')

/** `pasterType` is the editor's tab; the entries of tab 2 are fonts. */
export const getDiyCardPaster = (pasterType: 0 | 1 | 2) =>
  requestApi<{ pasterList?: Record<string, unknown>[] }[]>(`${FACES}/card-paster`, 'get', { pasterType })

/** Saves a face; `content` is its picture's URL. */
export const getDiyCollectCard = (face: { content: string; cardType: CardType; cardFaceId?: Id }) =>
  requestApi(`${FACES}/collect`, 'post', face)

export const getCollectList = (query: FacePage & { cardType: CardType }) =>
  requestApi<Records<CardFace>>(`${FACES}/collect-list`, 'get', query)

/** Removes a saved face. */
export const cancel = (id: Id) => requestApi(`${FACES}/cancel-collect/${segment(id)}`, 'delete')

export const getDiyList = (query: FacePage) => requestApi<GoodsSpu[]>(`${FACES}/diy-list`, 'get', query)

export const getGiftCardInfo = (orderNo: Id) =>
  requestApi<{
    transferId?: Id
    cardInfos?: { quantity: Amount }[]
    cardDiyUrl?: string
    wishWord?: string
    cardSendType?: string
    /** "0": not paid yet. */
    isPay?: string
  }>(`/mallapi/orderinfo/getGiftCardInfo/${segment(orderNo)}`, 'get')
