import { expect, test } from 'vitest'
import { nativeSide } from '../../../tests/native'
import { useShop } from '../../../tests/shop'
import { arrives, sees, tap, top } from '../../../tests/steps'

const shop = useShop()

test('a scanned code leads to the piece that wins, and its code is shown until it is collected', async () => {
  const code = encodeURIComponent(encodeURIComponent('https://qinghe.example/puzzle?id=3131'))
  const page = await shop.open(`/pages/jigsaw/startGames?q=${code}`, { signedIn: true, phone: 'android' })
  await tap(page, '开始游戏')
  await arrives(page, '/pages/jigsaw/index?id=3131')
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  await tap(page, '抽拼图')
  await tap(page, '开心收下')
  await sees(page, '恭喜你集齐拼图')
  // A user who reads a message meanwhile still finds the prize.
  await nativeSide(page).toBackground()
  await nativeSide(page).toFront()
  await tap(page, '马上兑奖')
  await arrives(page, '/pages/jigsaw/myprizes?id=3131&prizeId=')
  await sees(page, '领奖时请给工作人员出示核销二维码')
  const { members, prizes } = shop.store.state
  prizes.of(members.first)[0].writeOffStatus = '1'
  await tap(page, '关闭')
  await sees(page, '已核销')
})

test('closing the box keeps the piece; a friend who comes by a link helps', async () => {
  const page = await shop.open('/pages/jigsaw/index?id=3131&inviterid=QH1007', { signedIn: 'second' })
  await sees(page, /^好友已助力/)
  await tap(page, '马上参加')
  await sees(page, '活动说明')
  await tap(page, '抽拼图')
  await top(page).getByAltText('抽到的拼图').waitFor()
  await page.keyboard.press('Escape')
  await sees(page, '今日还有 2 次抽奖机会')
  expect(await top(page).locator('.cell.held').count()).toBe(1)

  const helped = await shop.open('/pages/jigsaw/index?id=3131', {
    signedIn: true,
    phone: { system: 'android', plugins: { Share: { share: () => ({}) } } },
  })
  await tap(helped, '分享')
  await expect
    .poll(() => nativeSide(helped).calls('Share', 'share'))
    .toMatchObject([{ text: expect.stringContaining('顺便帮我助力') as string }])
  await tap(helped, /分享好友/)
  await sees(helped, '阿澄')
})
