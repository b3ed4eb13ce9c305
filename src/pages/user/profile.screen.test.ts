import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { storeTime } from '@/utils/date'
import { nativeSide } from '../../../tests/native'
import { compose, dismiss, smallControls } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  confirm,
  expireNext,
  hold,
  loseResponse,
  refuseOnce,
  sees,
  signIn,
  tap,
  top,
  watchBodies,
} from '../../../tests/steps'

const shop = useShop()

const PROFILE = '/pages/user/user-info/index'
const PIXEL =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg=='

async function enterCode(page: Page) {
  await tap(page, '发送验证码')
  await sees(page, /秒后可重发/)
  await page.getByPlaceholder('请输入验证码').fill(shop.store.state.members.lastCode)
}

async function pickAvatar(page: Page) {
  await tap(page, '更换头像')
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('从相册选择').tap()
  await (
    await chooser
  ).setFiles({ name: 'me.png', mimeType: 'image/png', buffer: Buffer.from(PIXEL, 'base64') })
}

async function pickBirthday(page: Page) {
  await page.locator('#bindDateChange').tap()
  await tap(page, '确认')
  await page.getByText('选择生日').waitFor({ state: 'hidden' })
}

const BIRTHDAY_STAYS = /确认生日是\d{4}年\d\d月\d\d日吗？(保存|提交)后不可修改/

test('the profile is saved with every change, and the birthday only once', async () => {
  const { first } = shop.store.state.members
  const page = await shop.open(PROFILE, { signedIn: true })
  await pickAvatar(page)
  await expect.poll(() => first.headimgUrl).toContain('/uploads/')
  expect(await smallControls(page)).toEqual([])

  await tap(page, '修改昵称')
  await page.getByPlaceholder('请输入昵称').fill('禾禾')
  await compose(page, 'Lily')
  await page.keyboard.press('Enter')
  await expect.poll(() => first.nickName).toBe('禾禾Lily')
  await page.getByRole('radio', { name: '男' }).tap()
  await expect.poll(() => first.sex).toBe('1')

  await page.route('**/mallapi/userinfo', (route) =>
    route.request().method() === 'PUT'
      ? route.fulfill({ json: { code: 90001, msg: '保存失败' } })
      : route.continue(),
  )
  await pickBirthday(page)
  await confirm(page, BIRTHDAY_STAYS)
  await dismiss(page)
  await page.unrouteAll({ behavior: 'wait' })
  await sees(page, '请填写')
  await pickBirthday(page)
  await confirm(page, BIRTHDAY_STAYS)
  await expect.poll(() => first.birthday).toMatch(/^\d{4}-\d\d-\d\d$/)
  expect(storeTime().year() - Number(first.birthday!.slice(0, 4))).toBe(30)
  await pickBirthday(page)
  await confirm(page, '生日不可修改')

  await tap(page, '打开推送')
  await tap(page, '关闭推送')
  await page.getByText('推送关闭成功').waitFor()
})

test('a change made during a save follows it, and one that waits for a picture outlasts the picker', async () => {
  const { first, second } = shop.store.state.members
  first.sex = '1'
  const page = await shop.open(PROFILE, { signedIn: true })
  await sees(page, '我的二维码')
  const saves = watchBodies(page, '/mallapi/userinfo')
  const release = await hold(page, '**/mallapi/userinfo')
  await page.getByRole('radio', { name: '女' }).tap()
  await page.getByRole('radio', { name: '男' }).tap()
  release()
  await expect.poll(() => saves).toMatchObject([{ sex: '2' }, { sex: '1' }])

  Object.assign(second, { headimgUrl: '', nickName: '', sex: '' })
  const phone = await shop.open(PROFILE, { signedIn: 'second', phone: 'android' })
  await tap(phone, '修改昵称')
  await phone.getByPlaceholder('请输入昵称').fill('青青')
  await phone.locator('#nickNameUpdate').tap()
  await phone.getByText('请上传头像').waitFor()
  const reloaded = phone.waitForResponse('**/mallapi/userinfo')
  await nativeSide(phone).toBackground()
  await nativeSide(phone).toFront()
  await reloaded
  await sees(phone, '青青')
})

test('a name that is saved after its page was left shows on the page below', async () => {
  const page = await shop.open('/pages/tab-personal/index', { signedIn: true })
  let release = () => {}
  const held = new Promise<void>((resolve) => (release = resolve))
  await page.route('**/mallapi/userinfo', (route) =>
    route.request().method() === 'PUT' ? held.then(() => route.fallback()) : route.fallback(),
  )
  await tap(page, '设置')
  await tap(page, '修改昵称')
  await page.getByPlaceholder('请输入昵称').fill('小满')
  await page.locator('#nickNameUpdate').tap()
  const shown = page.waitForResponse('**/mallapi/userinfo')
  await tap(page, '返回')
  await shown
  release()
  await sees(page, '小满')
})

test('an upload without a link, or a broken one, is reported and saves nothing', async () => {
  const page = await shop.open(PROFILE, { signedIn: true })
  const saves = watchBodies(page, '/mallapi/userinfo')
  await page.route('**/file/upload', (route) => route.fulfill({ json: { msg: '空间已满' } }), { times: 1 })
  await pickAvatar(page)
  await confirm(page, '上传失败：{"msg":"空间已满"}')
  await page.route('**/file/upload', (route) => route.abort())
  await pickAvatar(page)
  await confirm(page, '上传失败：')
  expect(saves).toEqual([])
})

test('on Android the avatar explains its permissions, and the push alias follows the switch', async () => {
  const PUSH = 'JY-JPushThird'
  const done = () => ({})
  let answerPrompt: (states: object) => void = done
  const plugins = {
    [PUSH]: { android_init: done, setJYJPushAlias: done, deleteJYJPushAlias: done },
    NativeSettings: { openAndroid: done },
    Camera: {
      checkPermissions: () => ({ camera: 'prompt' }),
      requestPermissions: () => new Promise((resolve) => (answerPrompt = resolve)),
    },
  }
  const page = await shop.open(PROFILE, { signedIn: true, phone: { system: 'android', plugins } })
  const phone = nativeSide(page)
  await sees(page, '版本号：99.0.0')

  await tap(page, '更换头像')
  const notice = page.getByText('修改头像需要授权相机权限和存储权限')
  await notice.waitFor()
  await expect.poll(() => phone.calls('Camera', 'requestPermissions')).toHaveLength(1)
  answerPrompt({ camera: 'denied' })
  await confirm(page, '保存图片权限被拒绝，是否前往开启权限')
  await notice.waitFor({ state: 'hidden' })
  await expect.poll(() => phone.calls('NativeSettings', 'openAndroid')).toHaveLength(1)

  await tap(page, '打开推送')
  await expect
    .poll(() => phone.calls(PUSH, 'setJYJPushAlias').at(-1))
    .toEqual({ userAlias: shop.store.state.members.first.id })
  // Opening the cancellation page alone doesn't switch the notifications off.
  const removals = phone.calls(PUSH, 'deleteJYJPushAlias').length
  await tap(page, '注销账户')
  await arrives(page, '/pages/login/logout')
  await phone.pressBack()
  await arrives(page, PROFILE)
  expect(phone.calls(PUSH, 'deleteJYJPushAlias')).toHaveLength(removals)
  await tap(page, '关闭推送')
  await expect.poll(() => phone.calls(PUSH, 'deleteJYJPushAlias').length).toBeGreaterThan(removals)

  await tap(page, '修改昵称')
  await page.getByPlaceholder('请输入昵称').waitFor()
  await phone.pressBack()
  await page.getByPlaceholder('请输入昵称').waitFor({ state: 'hidden' })
  await arrives(page, PROFILE)
})

test('a new phone number reaches the cancellation page', async () => {
  const page = await shop.open(PROFILE, { signedIn: 'second' })
  await page.locator('#showPhoneModal').tap()
  await page.getByPlaceholder('请输入手机号').fill('13800138001')
  await tap(page, '发送验证码')
  await page.getByText('输入号码与当前绑定号码相同').waitFor()
  await page.getByPlaceholder('请输入手机号').fill('13900139555')
  await enterCode(page)
  await page.locator('#phoneSub').tap()
  await sees(page, '139****9555')
  await tap(page, '注销账户')
  await arrives(page, '/pages/login/logout')
  expect(await top(page).locator('input[readonly]').inputValue()).toBe('13900139555')
})

test('real-name authentication is refused with its reason, then accepted', async () => {
  const page = await shop.open(PROFILE, { signedIn: true })
  await page.locator('#authentication').tap()
  await enterCode(page)
  await page.getByPlaceholder('请输入本人姓名').fill('林小禾')
  await page.getByPlaceholder('请输入身份证号').fill('123')
  await tap(page, '立即认证')
  await confirm(page, '姓名与身份证号不匹配')
  await page.getByPlaceholder('请输入身份证号').fill('330100199001010028')
  await page.route('**/mallapi/userinfo', (route) => route.fulfill({ status: 502 }), { times: 1 })
  await tap(page, '立即认证')
  await confirm(page, '认证成功')
  await arrives(page, PROFILE)
  await page.locator('#authentication', { hasText: '已认证' }).tap()
  await sees(page, '居民身份证')
  await tap(page, '更新认证')
  expect(await top(page).getByPlaceholder('请输入本人姓名').inputValue()).toBe('林小禾')
})

test('a submit after a failed customer request asks for the record again, and saves nothing without it', async () => {
  const AUTH = '**/rest?method=vrm.customer.auth'
  const page = await shop.open('/pages/perfect/user-info/index', {
    signedIn: 'second',
    before: (tab) => refuseOnce(tab, AUTH),
  })
  await dismiss(page)
  const bodies = watchBodies(page, '/vrm-customer-api/rest')
  await page.getByPlaceholder('请填写姓名').fill('周青')
  await tap(page, '请选择日期')
  await tap(page, '确认')
  await tap(page, '请选择性别')
  await page.locator('#overlays').getByText('男').tap()
  await page.getByPlaceholder('请填写详细地址').fill('柳浪小区')

  await refuseOnce(page, AUTH)
  await tap(page, '提交即可得')
  await dismiss(page)
  expect(bodies).toMatchObject([{ authType: '2' }])
  await tap(page, '提交即可得')
  await confirm(page, BIRTHDAY_STAYS)
  await sees(page, '礼品已经存入您的账户')
  expect(bodies[2]).toMatchObject({ custId: shop.store.state.members.second.erpCid, custName: '周青' })
})

test('completing the profile earns points once, and a failed claim can be repeated', async () => {
  const { members, points } = shop.store.state
  const before = points.balance(members.first)
  const page = await shop.open('/pages/perfect/user-info/index', { signedIn: true })
  await sees(page, '￥20')
  await tap(page, '获取更多优惠')
  const bodies = watchBodies(page, '/vrm-customer-api/rest')
  await tap(page, '请选择日期')
  await tap(page, '确认')
  await tap(page, '请选择性别')
  await page.locator('#overlays').getByText('女').tap()
  await top(page).getByRole('button', { name: '女' }).waitFor()
  await page.getByPlaceholder('请填写详细地址').fill('柳浪小区')

  const CLAIM = '**/rest?method=vrm.cust.activity.realtime'
  await refuseOnce(page, CLAIM)
  await tap(page, '提交即可得')
  await confirm(page, BIRTHDAY_STAYS)
  await dismiss(page)
  // By now everything is on file, but has earned nothing.
  await expireNext(page, CLAIM)
  await tap(page, '提交即可得')
  await signIn(page)
  await tap(page, '获取更多优惠')
  // The member leaves, and comes back another day.
  await page.reload()
  await tap(page, '获取更多优惠')
  await loseResponse(page, CLAIM)
  await tap(page, '提交即可得')
  await dismiss(page)
  await tap(page, '提交即可得')
  await confirm(page, '礼品已经领取过了')
  await tap(page, '提交即可得')
  await sees(page, '没有可修改的资料')
  await tap(page, '去查看')
  await sees(page, '完善资料奖励')
  expect(bodies.at(-1)).toMatchObject({ act: 'BENEFIT-FULL', inviter: 'birthDay,sex,addr', channel: 'APP' })
  expect(points.balance(members.first)).toBe(before + 500)

  const again = await shop.open('/pages/perfect/user-info/index', { signedIn: true })
  await expect.poll(() => again.getByText('已有该信息，不需要重新完善').count()).toBe(4)
  await tap(again, '提交即可得')
  await sees(again, '没有可修改的资料')
})
