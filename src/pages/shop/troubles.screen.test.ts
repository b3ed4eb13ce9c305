import type { DemoStore } from '@demo/store'
import { tap, top } from '../../../tests/steps'
import { playTroubles } from '../../../tests/troubles'

const HOME = '/pages/shop/shop-detail/index'

const storeCoupons = ({ state: { storeCoupons, members } }: DemoStore, member: 'first' | 'second') =>
  storeCoupons.of(members[member]).length

playTroubles({
  加入品牌会员: {
    at: `${HOME}?id=302&cur=6`,
    visit: { signedIn: 'second' },
    send: (page) => tap(page, '确认授权并加入店铺会员'),
    endpoint: 'POST /mallapi/brandvipmember',
    // A new member gets a coupon.
    effects: (store) => storeCoupons(store, 'second'),
    says: '商品优选',
    keeps: ['lost answer'],
    skips: ['late money'],
  },
  领取专柜券: {
    at: `${HOME}?id=309`,
    send: (page) => top(page).getByText('无门槛').first().tap(),
    endpoint: 'exec.submit',
    effects: (store) => storeCoupons(store, 'first'),
    says: '已领取',
    keeps: ['repeated request'],
    skips: ['late money'],
  },
})
