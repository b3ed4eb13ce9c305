export const shops = {
  beauty: { id: '301', name: '青禾美妆馆', floor: '1F' },
  sport: { id: '302', name: '北岸运动', floor: '3F' },
  women: { id: '303', name: '素织女装', floor: '2F' },
  kids: { id: '304', name: '小满母婴', floor: '4F' },
  home: { id: '305', name: '山房家居', floor: '5F' },
  food: { id: '306', name: '晨光食集', floor: 'B1' },
  tech: { id: '307', name: '声场数码', floor: '4F' },
}

export type ShopKey = keyof typeof shops

/** Has no floor or designed page, so it is not in the table above. */
export const giftCardShop = { id: '308', name: '青禾礼品卡', floor: '1F' }
