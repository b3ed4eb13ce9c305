import { tap, top } from '../../../tests/steps'
import { playTroubles } from '../../../tests/troubles'

playTroubles({
  领券结算: {
    at: '/pages/shopping-cart/index',
    async prepare(page) {
      for (const name of [/晚樱/, /滑板/]) {
        const box = top(page).getByRole('checkbox', { name })
        if (!(await box.isChecked())) await box.tap()
      }
    },
    send: (page) => tap(page, /^(领券)?结算$/),
    endpoint: 'POST /mallapi/couponuser',
    effects: ({ state: { coupons, members } }) =>
      coupons.usable(members.first).filter(({ couponId }) => couponId === '721').length,
    says: '订单确认',
    keeps: ['lost answer'],
    // A reload unticks the lines.
    skips: ['reload', 'late money'],
  },
})
