import { expect, test } from 'vitest'
import { GIFT, giftUser, respond, watchSent } from '../../../../tests/gift'
import { dismiss, drag, scrollTo, watchQueries } from '../../../../tests/phone'
import { useShop } from '../../../../tests/shop'
import { arrives, confirm, tap } from '../../../../tests/steps'

const shop = useShop()

const LIST = `${GIFT}give/list/index`
const open = async (url: string, signedIn: boolean | 'second' = true) =>
  giftUser(await shop.open(url, { signedIn }))

test('three cards go by link to whoever opens it first', async () => {
  const giver = await open(LIST)
  await giver.page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  const launches = watchSent(giver.page, '/gifttransfer/launch')
  for (const index of [2, 0, 3]) await giver.top.locator('.choice').nth(index).tap()
  await giver.tap('微信赠送')
  await giver.top.getByRole('heading', { name: '生日快乐卡' }).waitFor()
  await drag(giver.page, [280, 140], [-180, 0])
  await giver.top.getByRole('heading', { name: '青禾心意卡' }).waitFor()

  await giver.top.locator('#seq-0').tap()
  await giver.top.getByRole('heading', { name: '生日快乐卡' }).waitFor()
  await giver.page.touchscreen.tap(20, 140)
  await giver.top.getByRole('heading', { name: '感恩有你卡' }).waitFor()

  await giver.tap('谢谢你一直都在')
  await giver.top.getByPlaceholder('点此处输入').tap()
  await giver.tap('确认')
  await giver.isTold('请选择或输入转赠语！')
  await giver.top.getByPlaceholder('点此处输入').fill('常回来看看')
  expect(await giver.top.getByLabel('分享').count()).toBe(0)
  await giver.top.locator('#confirm').evaluate((button: HTMLElement) => [button.click(), button.click()])
  await giver.tap('复制链接')
  await giver.isTold('链接已复制')
  await giver.top.locator('button.share').waitFor()
  expect(launches.map(({ body }) => body)).toEqual([
    { wishWord: '常回来看看', userGiftCardTransferItem: expect.objectContaining({ length: 3 }) },
  ])
  const link = new URL(await giver.page.evaluate(() => navigator.clipboard.readText())).hash.slice(1)
  expect(link).toMatch(/receive\/index\?id=\d+&sharer_user_code=QH1007$/)

  // An iPhone reloads the app like this while the giver is in WeChat. The cards are not offered again.
  await giver.page.reload()
  await giver.sees('常回来看看')
  await giver.tap('分享')
  await giver.tap('复制链接')
  expect(launches).toHaveLength(1)
  await giver.follows(link)
  await giver.sees(/仅剩\s*23:5/)

  const friend = await open(link, 'second')
  await friend.sees('常回来看看')
  expect(await friend.top.getByText(/已领取|已放入/).count()).toBe(0)
  shop.store.setLine(({ path }) => (path.endsWith('/gifttransfer/receive') ? { fault: 'lost' } : {}))
  await friend.tap('拆开')
  await friend.sees('礼品卡已放入138****8001账号里')
  shop.store.setLine()
  await (await open(link, false)).sees('您来晚了')
})

test('gifts by SMS work without presets, and wait on the unclaimed list', async () => {
  const giver = await open(LIST)
  await respond(giver.page, '/wishword/get', { code: 1, msg: '繁忙' })
  await respond(giver.page, '/gifttransfer/launch', { code: 90001, data: '今日赠送已达上限' }, { times: 1 })
  for (const words of ['第一份', '第二份']) {
    await giver.top.locator('.choice').first().tap()
    await giver.tap('短信赠送')
    await dismiss(giver.page)
    await giver.top.getByPlaceholder('点此处输入').fill(words)
    await giver.top.getByPlaceholder('输入赠送好友电话').fill('13800138001')
    await giver.tap('确认')
    if (words === '第一份') {
      await confirm(giver.page, '今日赠送已达上限')
      await tap(giver.page, '确认')
    }
    await giver.sees('赠送成功！')
    await giver.page.reload()
    await giver.sees('赠送成功！')
    await giver.page.goBack()
    await giver.isAt(LIST)
  }

  const friend = await open(`${GIFT}give/unclaimed-list/index`, 'second')
  await friend.sees('第二份')
  await friend.page.setViewportSize({ width: 768, height: 844 }) // A tablet, whose pages are a column in the middle.
  await friend.page.waitForTimeout(1000) // The file that catches double taps comes later than the first page.
  const { x, y } = (await friend.top.getByRole('button', { name: '退还' }).first().boundingBox())!
  await friend.page.touchscreen.tap(x + 9, y + 9)
  await friend.top.getByText('第二份').waitFor({ state: 'detached' })
  // The second half of a double tap. The other gift stands there by now.
  await friend.page.touchscreen.tap(x + 9, y + 9)
  await friend.tap('领取')
  await friend.sees('元礼品卡 已领取')
  await friend.top.getByLabel('返回').tap()
  await friend.sees('您当前没有未领取的礼品卡!')
})

test('a page gives the cards that it was opened for, whatever was chosen since', async () => {
  const giver = await open(LIST)
  async function choose(index: number) {
    const card = giver.top.locator('.choice').nth(index)
    await card.tap()
    await giver.tap('短信赠送')
    await giver.top.getByPlaceholder('输入赠送好友电话').waitFor()
    return giver.top.getByRole('heading', { name: /卡$/ }).first().innerText()
  }
  const name = await choose(0)
  await giver.follows(LIST)
  await giver.isAt(LIST)
  expect(await choose(2)).not.toBe(name)
  for (const url of [LIST, `${GIFT}give/index`]) {
    await giver.page.goBack()
    await arrives(giver.page, url)
  }
  await giver.page.reload()
  await giver.top.getByRole('heading', { name }).waitFor()

  // Their numbers are never stored. The reloaded page finds them again.
  const numbers = shop.store.state.giftCards.of(shop.store.state.members.first).map(({ cardNo }) => cardNo)
  const stored = await giver.page.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }]))
  expect(numbers.filter((cardNo) => stored.includes(cardNo))).toEqual([])
  const launches = watchSent(giver.page, '/gifttransfer/launch')
  await respond(giver.page, '/gifttransfer/launch', { code: 0, data: '1' })
  await giver.top.getByRole('radio', { name: /^生日快乐/ }).tap()
  await giver.top.getByPlaceholder('输入赠送好友电话').fill('1380013800')
  await giver.tap('确认')
  await giver.isTold('请输入正确的手机号码')
  await giver.top.getByPlaceholder('输入赠送好友电话').fill('13800138001')
  await giver.tap('确认')
  await giver.sees('赠送成功！')
  const [{ cardNo }] = launches[0].body.userGiftCardTransferItem as { cardNo: string }[]
  expect(numbers).toContain(cardNo)
})

test('"全选" unticks when a further page brings unchosen cards', async () => {
  const { giftCards, members } = shop.store.state
  for (let count = 0; count < 6; count++) giftCards.issue(members.first, 50)
  const user = await open(LIST)
  const isTicked = () => user.top.locator('#checkboxAllChange').getAttribute('aria-checked')
  await user.top.locator('.choice').first().waitFor()
  await user.tap('全选')
  expect(await isTicked()).toBe('true')
  await scrollTo(user.page, 9999)
  await expect.poll(isTicked).toBe('false')
  await user.sees('合计：10张')
})

test('only given transfers can be withdrawn, and their cards come back', async () => {
  const { giftCards, members } = shop.store.state
  const held = giftCards.usable(members.first).length
  const user = await open(`${GIFT}give/record-list/index`)
  await user.sees('来自好友：阿澄')
  const queries = watchQueries(user.page, '/gifttransfer/page')
  await user.tap('送出的')
  await user.sees('已过期')
  await user.top.getByRole('button', { name: '赠送中' }).tap()
  await user.top.getByText('已过期').waitFor({ state: 'detached' })
  await user.tap('取消转赠')
  await user.isTold('撤销成功！')
  await user.sees('暂无记录')
  expect(giftCards.usable(members.first)).toHaveLength(held + 4)

  await respond(user.page, '/gifttransfer/page', {
    code: 0,
    data: {
      records: [
        { id: 1, status: 0, nickName: '甲' },
        { id: 2, status: '2' },
      ],
    },
  })
  await user.tap('收到的')
  await user.sees('来自好友：甲')
  expect(await user.top.getByText(/取消转赠|已退回|接收日期/).count()).toBe(0)
  expect(queries.map(({ type, status }) => [type, status])).toEqual([
    ['1', undefined],
    ['1', '0'],
    ['1', '0'],
    ['2', undefined],
  ])
})

test('a gift that was sent back is not offered while its record fails to load', async () => {
  const { page } = await open(LIST, 'second')
  const user = giftUser(page)
  const data = { id: 5, status: 0, userStatus: 3, totalFaceValue: 100, listUserGiftCardTransferItem: [{}] }
  await respond(page, '/gifttransfer/5', { code: 1, msg: '繁忙' })
  await respond(page, '/gifttransfer/5', { code: 0, data }, { times: 1 })
  await respond(page, '/gifttransfer/receive', { code: '0' })
  await user.sees('收送记录')
  await user.follows(`${GIFT}give/receive/index?id=5`)
  await user.tap('退还')
  await dismiss(page)
  await user.sees('加载失败')
  expect(await user.top.getByText('拆开').count()).toBe(0)
})

test('the giver withdraws a gift on its own page, or sees it run out there', async () => {
  const user = await open(LIST)
  await user.top.locator('.choice').first().tap()
  await user.tap('微信赠送')
  await user.tap('谢谢你一直都在')
  const launched = user.page.waitForResponse(/gifttransfer\/launch/)
  await user.tap('确认')
  const { data: id } = await (await launched).json()
  await user.follows(`${GIFT}give/receive/index?id=${id}`)
  await user.tap('取消转赠')
  await user.sees('本次赠送已被您撤回')

  const data = { id: 6, status: '0', userStatus: '1', listUserGiftCardTransferItem: [{}] }
  await respond(user.page, '/gifttransfer/6', { code: 0, data: { ...data, status: '4' } })
  await respond(user.page, '/gifttransfer/6', { code: 0, data: { ...data, timestamp: 1 } }, { times: 1 })
  await user.follows(`${GIFT}give/receive/index?id=6`)
  await user.tap('去查看')
  await user.isAt(`${GIFT}my-gift-card/index`)
})

test('another gift with the same words is not taken for one whose request got lost', async () => {
  const words = '谢谢你一直都在'
  const give = async (index: number) => {
    const giver = await open(LIST)
    await giver.top.locator('.choice').nth(index).tap()
    await giver.tap('微信赠送')
    await giver.tap(words)
    return giver
  }
  const giver = await give(0)
  let isDead = false
  shop.store.setLine(({ path }) => {
    isDead ||= path.endsWith('/gifttransfer/launch')
    return isDead ? { fault: 'failed' } : {}
  })
  await giver.tap('确认')
  await dismiss(giver.page)
  await giver.sees('查询结果')
  shop.store.setLine()
  const elsewhere = await give(1)
  await elsewhere.tap('确认')
  await elsewhere.sees('分享')
  await giver.tap('查询结果')
  await giver.isTold('刚才的操作没有成功，请重试')
})
