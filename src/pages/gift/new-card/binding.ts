import { ref, shallowRef } from 'vue'
import { isRefusal, ReportedError } from '@/api/errors'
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

/**
 * What has become of the cards that this user wanted to bind. After a reload a card's link asks for it again, and the
 * server would only say that the card is taken.
 */
const sentCards = () => readStorage('sentGiftCards') ?? {}
const note = (card: string, state?: 'sent' | 'bound') =>
  writeStorage('sentGiftCards', { ...sentCards(), [card]: state })

export function useBinding() {
  const { replaceWith, isOnTop } = useNavigation()
  const result = shallowRef<BindResult>()
  const showsResult = ref(false)

  function show(shown: BindResult) {
    result.value = shown
    showsResult.value = true
  }

  const showBound = (shopid: string) => show({ isBound: true, message: BOUND, shopid })

  const { submit } = useStep({
    on: (activation: Activation) => `gift-card ${nameOf(activation)}`,
    async send(activation) {
      const { id, shopid } = activation
      const card = nameOf(activation)
      const mayBeBound = sentCards()[card] === 'sent'
      note(card, 'sent')
      const response = await bindCardCode({ cardpwd: id }).catch((error: unknown) => {
        if (isRefusal(error)) note(card)
        throw error
      })
      if (succeeded(response)) {
        note(card, 'bound')
        return shopid
      }
      note(card)
      const reason = response.msg || '绑定失败'
      show({
        isBound: false,
        message: mayBeBound ? `${reason}，请查看它是否已在我的礼品卡中` : reason,
        shopid,
      })
      throw new ReportedError(reason, { code: Number(response.code) })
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

  /** For a link, which opens again after a reload. */
  function bindLinked(activation: Activation) {
    if (sentCards()[nameOf(activation)] === 'bound') showBound(activation.shopid)
    else void bind(activation)
  }

  function goOn({ isBound, shopid }: BindResult) {
    showsResult.value = false
    if (isBound ? shopid : isPositive(shopid)) replaceWith(pageUrl(SHOP, { id: shopid }))
    else if (isBound) replaceWith(MY_CARDS)
  }

  return { bind, bindLinked, result, showsResult, goOn }
}
