/** What can be wrong with a rented power bank, by the server's code. */
export const FAULTS = [
  { pos: 1, text: '电量低充电慢' },
  { pos: 2, text: '充电宝无法充电' },
  { pos: 3, text: '电线损坏' },
  { pos: 4, text: '未弹出扔收费' },
  { pos: 5, text: '归还多收费' },
]

export const faultText = (type: unknown) => FAULTS.find(({ pos }) => pos === Number(type))?.text ?? ''
