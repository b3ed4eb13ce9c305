import { ref, shallowRef } from 'vue'
import { attempt } from '@/api/errors'
import { bindCardCode } from '@/api/gift-cards'
import { succeeded } from '@/api/parts'
import { isUnconfirmed, offerToCheck } from '@/app/unconfirmed'
import { useNavigation } from '@/composables/navigation'
import { navigateTo, pageUrl } from '@/platform/pages'
import { getUserInfo } from '@/store/user'
import { MY_CARDS, SHOP } from '../links'
import { isPositive, type Activation } from './activation'

export interface BindResult {
  isBound: boolean
  message: string
  shopid: string
}

export function useBinding() {
  const { replaceWith, isOnTop } = useNavigation()
  const result = shallowRef<BindResult>()
  const showsResult = ref(false)

  async function bind({ id, shopid }: Activation) {
    if (!getUserInfo()?.id) {
      const reUrl = pageUrl('/pages/gift/new-card/index', { id, shopid })
      if (isOnTop()) navigateTo(pageUrl('/pages/login/index', { reUrl }))
      return
    }
    const response = await attempt(
      bindCardCode({ cardpwd: id }).catch((error: unknown) => {
        // Scanned again, a card that was bound without a response would be refused as taken.
        if (isUnconfirmed(error)) void offerToCheck('礼品卡可能已绑定，请先查看我的礼品卡', MY_CARDS)
        throw error
      }),
    )
    if (!response) return
    const isBound = succeeded(response)
    result.value = { isBound, message: isBound ? '绑定成功！' : response.msg || '绑定失败', shopid }
    showsResult.value = true
  }

  function goOn({ isBound, shopid }: BindResult) {
    showsResult.value = false
    if (isBound ? shopid : isPositive(shopid)) replaceWith(pageUrl(SHOP, { id: shopid }))
    else if (isBound) replaceWith(MY_CARDS)
  }

  return { bind, result, showsResult, goOn }
}
