import type { Component } from 'vue'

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

/** What the hosts draw over a designed page. One that does not stand here is passed over. */
export const dialogs: Partial<Record<DialogName, Component>> = {}
