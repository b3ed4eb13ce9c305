import { gifttransfer } from '@/api/gift-transfers'
import { succeeded } from '@/api/parts'
import type { GiftCardItem } from '@/api/records/gift-card'
import { isUnconfirmed, offerToCheck } from '@/app/unconfirmed'
import { showToast } from '@/platform/dialogs'
import { pageUrl } from '@/platform/pages'
import { getUserInfo } from '@/store/user'
import { validateMobile } from '@/utils/validate'
import { RECEIVE, TRANSFERS } from '../links'

interface Gift {
  cards: GiftCardItem[]
  wishWord: string
  /** Undefined when giving by link. */
  phone?: string
}

function objectionTo({ wishWord, phone }: Gift) {
  if (!wishWord) return { message: '请选择或输入转赠语！', duration: 2000 }
  if (phone === '') return { message: '请输入电话号码！', duration: 2000 }
  if (phone && !validateMobile(phone)) return { message: '请输入正确的手机号码', duration: 3000 }
  return undefined
}

/** Checks and sends a gift. Resolves with the new transfer, or with nothing after telling the user why not. */
export async function launchTransfer(gift: Gift) {
  const objection = objectionTo(gift)
  if (objection) return void showToast(objection.message, { duration: objection.duration })
  if (!gift.cards.length) return undefined

  const response = await gifttransfer({
    wishWord: gift.wishWord,
    userGiftCardTransferItem: gift.cards.map(({ cardNo, cdtName, cdtNo, imgUrl, faceValue }) => ({
      cardNo,
      name: cdtName,
      cardType: cdtNo,
      picUrl: imgUrl,
      faceValue,
    })),
    phone: gift.phone,
  }).catch((error: unknown) => {
    if (isUnconfirmed(error)) void offerToCheck('礼品卡可能已送出，请先查看收送记录', TRANSFERS)
    throw error
  })
  if (succeeded(response)) return { id: String(response.data ?? '') }
  return void showToast((typeof response.data === 'string' && response.data) || response.msg || '赠送失败')
}

export const receiveLink = (id: string) => pageUrl(RECEIVE, { id, sharer_user_code: getUserInfo()?.userCode })
