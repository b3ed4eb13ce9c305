import { defineAsyncComponent, type Component } from 'vue'
import { lazyDialog, lazyOffer } from '@/components/kit/layout/lazy-sheet'
import { whenIdle } from '@/platform/sight'

export type DialogName =
  | 'divAdvertDialog'
  | 'divBirthdayDialog'
  | 'divCouponnumDialog'
  | 'divDistributionDialog'
  | 'divNewCostomerDialog'
  | 'divPop'
  | 'divRedPacketDialog'
  | 'divRuleDialog'
  | 'divSeckillDialog'
  | 'PopLottery'

/** The floating buttons are on most pages, and their styles would hold up the first paint of the launch. */
const afterFirstScreen = () => new Promise<void>((resolve) => setTimeout(() => whenIdle(resolve), 600))

/** The dialogs over designed pages. */
export const dialogs: Record<DialogName, Component> = {
  divAdvertDialog: lazyOffer(() => import('@/components/pop-ups/DivAdvertDialog.vue')),
  divBirthdayDialog: lazyOffer(() => import('@/components/pop-ups/DivBirthdayDialog.vue')),
  divCouponnumDialog: lazyOffer(() => import('@/components/pop-ups/DivCouponnumDialog.vue')),
  divDistributionDialog: lazyOffer(() => import('@/components/pop-ups/DivDistributionDialog.vue')),
  divNewCostomerDialog: lazyOffer(() => import('@/components/pop-ups/DivNewCostomerDialog.vue')),
  divPop: defineAsyncComponent(() =>
    afterFirstScreen().then(() => import('@/components/pop-ups/DivPop.vue')),
  ),
  divRedPacketDialog: lazyOffer(() => import('@/components/games/rain/DivRedPacketDialog.vue')),
  divRuleDialog: lazyDialog(
    'closeRulePopup',
    () => import('@/components/blocks/new-person/DivRuleDialog.vue'),
  ),
  divSeckillDialog: lazyOffer(() => import('@/components/pop-ups/DivSeckillDialog.vue')),
  PopLottery: lazyOffer(() => import('@/components/games/lottery/PopLottery.vue')),
}
