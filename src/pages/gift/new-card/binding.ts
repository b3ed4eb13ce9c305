import { ref, shallowRef } from 'vue'
import { ReportedError } from '@/api/errors'
import { bindCardCode } from '@/api/gift-cards'
import { succeeded } from '@/api/parts'
import { useNavigation } from '@/composables/navigation'
import { useStep } from '@/composables/step'
import { navigateTo, pageUrl } from '@/platform/pages'
import { readStorage, writeStorage } from '@/platform/storage'
import { getUserInfo } from '@/store/user'
import { md5 } from '@/utils/md5'
import { MY_CARDS, SHOP } from '../links'
import { isPositive, type Activation } from './activation'

export interface BindResult {
  isBound: boolean
  message: string
  shopid: string
}

const BOUND = '绑定成功！'

/** The id is the card's secret. */
const nameOf = ({ id }: Activation) => md5(id)

/** After a reload a card's link asks for it again, and the server would only say that the card is taken. */
const boundCards = () => readStorage('boundGiftCards') ?? []

export function useBinding() {
  const { replaceWith, isOnTop } = useNavigation()
  const result = shallowRef<BindResult>()
  const showsResult = ref(false)

  function show(shown: BindResult) {
    result.value = shown
    showsResult.value = true
  }
  const showBound = ({ shopid }: Activation) => show({ isBound: true, message: BOUND, shopid })

  const { submit } = useStep({
    on: (activation: Activation) => `gift-card ${nameOf(activation)}`,
    async send(activation) {
      const response = await bindCardCode({ cardpwd: activation.id })
      if (succeeded(response)) {
        writeStorage('boundGiftCards', [...boundCards(), nameOf(activation)])
        return activation
      }
      const message = response.msg || '绑定失败'
      show({ isBound: false, message, shopid: activation.shopid })
      throw new ReportedError(message, { code: Number(response.code) })
    },
    done: showBound,
    said: BOUND,
    look: { content: '礼品卡可能已绑定，请先查看我的礼品卡', url: MY_CARDS },
  })

  function bind(activation: Activation) {
    if (getUserInfo()?.id) return submit(activation)
    const reUrl = pageUrl('/pages/gift/new-card/index', { ...activation })
    if (isOnTop()) navigateTo(pageUrl('/pages/login/index', { reUrl }))
  }

  function bindLinked(activation: Activation) {
    if (boundCards().includes(nameOf(activation))) showBound(activation)
    else void bind(activation)
  }

  function goOn({ isBound, shopid }: BindResult) {
    showsResult.value = false
    if (isBound ? shopid : isPositive(shopid)) replaceWith(pageUrl(SHOP, { id: shopid }))
    else if (isBound) replaceWith(MY_CARDS)
  }

  return { bind, bindLinked, result, showsResult, goOn }
}
