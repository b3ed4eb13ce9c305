import { ref, shallowRef } from 'vue'
import { ReportedError } from '@/api/errors'
import { bindCardCode } from '@/api/gift-cards'
import { succeeded } from '@/api/parts'
import { useNavigation } from '@/composables/navigation'
import { useStep } from '@/composables/step'
import { navigateTo, pageUrl } from '@/platform/pages'
import { targets } from '@/store/targets'
import { getUserInfo } from '@/store/user'
import { md5 } from '@/utils/md5'
import { rememberRedeemed, wasRedeemed } from '@/utils/redeemed'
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

  function show(shown: BindResult) {
    result.value = shown
    showsResult.value = true
  }
  const showBound = ({ shopid }: Activation) => show({ isBound: true, message: '绑定成功！', shopid })

  const { submit } = useStep({
    // The id is secret, so only its digest is stored.
    on: ({ id }: Activation) => targets.giftCard(md5(id)),
    async send(activation) {
      const response = await bindCardCode({ cardpwd: activation.id })
      if (succeeded(response)) {
        rememberRedeemed('boundGiftCards', activation.id)
        return activation
      }
      const message = response.msg || '绑定失败'
      show({ isBound: false, message, shopid: activation.shopid })
      throw new ReportedError(message, { code: Number(response.code) })
    },
    done: showBound,
    said: '礼品卡已绑定',
    look: { content: '礼品卡可能已绑定，请先到“我的礼品卡”查看', url: MY_CARDS },
  })

  function bind(activation: Activation) {
    if (getUserInfo()?.id) return submit(activation)
    const reUrl = pageUrl('/pages/gift/new-card/index', { ...activation })
    if (isOnTop()) navigateTo(pageUrl('/pages/login/index', { reUrl }))
  }

  /** Binds the card that the URL names. After a reload it may be bound already, which then counts as a success. */
  function bindLinked(activation: Activation) {
    if (wasRedeemed('boundGiftCards', activation.id)) showBound(activation)
    else void bind(activation)
  }

  function goOn({ isBound, shopid }: BindResult) {
    showsResult.value = false
    if (isBound ? shopid : isPositive(shopid)) replaceWith(pageUrl(SHOP, { id: shopid }))
    else if (isBound) replaceWith(MY_CARDS)
  }

  return { bind, bindLinked, result, showsResult, goOn }
}
