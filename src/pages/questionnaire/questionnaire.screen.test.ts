import sharp from 'sharp'
import { expect, test } from 'vitest'
import { dismiss } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  choose,
  confirm,
  loseResponse,
  refuseOnce,
  sees,
  tap,
  top,
  watchBodies,
} from '../../../tests/steps'

const shop = useShop()

test('every kind of question is answered and saved once, then its link page follows', async () => {
  const page = await shop.open('/pages/questionnaire/answer?id=2601', { signedIn: true })
  const saved = watchBodies(page, '/saveAnswer')
  await tap(page, '提交')
  await page.locator('.van-toast', { hasText: '请输入称呼' }).waitFor()
  await page.getByPlaceholder('例如：小禾').fill('小禾')

  const other = page.getByRole('textbox', { name: '其他：请填写' }).first()
  await top(page).getByRole('radio', { name: '其他' }).tap()
  await other.fill('读书会')
  await top(page).getByRole('radio', { name: '亲子' }).tap()
  expect(await other.inputValue()).toBe('读书会')

  for (const name of ['店内海报', '朋友推荐', '店内海报'])
    await top(page).getByRole('checkbox', { name }).tap()
  await top(page).getByText('请选择日期和时间').tap()
  await page.getByText('下一步').tap()
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  await tap(page, '4 分')
  await page.getByRole('textbox', { name: '，因为' }).fill('好看')

  const buffer = await sharp({ create: { width: 8, height: 8, channels: 3, background: 'red' } })
    .png()
    .toBuffer()
  const chooser = page.waitForEvent('filechooser')
  await tap(page, /^添加图片/)
  await page.getByText('从相册选择').tap()
  await (await chooser).setFiles(Array(4).fill({ name: 'photo.png', mimeType: 'image/png', buffer }))
  await top(page).getByRole('button', { name: '删除图片' }).nth(2).tap()
  await top(page).getByRole('button', { name: '删除图片' }).nth(2).waitFor({ state: 'detached' })

  await refuseOnce(page, '**/saveAnswer')
  await tap(page, '提交')
  await confirm(page, '暂时不能办理')

  // The questionnaire is read before the next try. A server that is busy for a moment takes no answers away.
  await page.route('**/saveAnswer', (route) => route.abort(), { times: 1 })
  await tap(page, '提交')
  await confirm(page, '接口请求出错')
  await page.route('**/getById', (route) => route.fulfill({ status: 503, json: {} }), { times: 1 })
  await tap(page, '提交')
  await dismiss(page)
  await tap(page, '提交')
  await confirm(page, '刚才的问卷可能已经提交')
  await confirm(page, '问卷已填写完毕')
  await arrives(page, '/pages/memberactivity/list/index')

  const { answer_json, ...record } = saved[1] as { answer_json: string }
  expect(record).toMatchObject({ questionnaireId: '2601', member_phone: '13800138000', member_card: 1007 })
  const nodes = JSON.parse(answer_json) as { type: number; answer: unknown; other?: string }[]
  const answerTo = (type: number) => nodes.find((node) => node.type === type)
  expect(answerTo(3)).toMatchObject({ answer: 2, other: '' })
  expect(answerTo(4)!.answer).toEqual([3])
  expect(answerTo(5)!.answer).toMatch(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/)
  expect(answerTo(6)!.answer).toMatchObject([{ extname: 'png' }, { extname: 'png' }])
  expect(answerTo(7)!.answer).toEqual([null, { name: '，因为', value: '好看' }])
  expect(answerTo(8)!.answer).toBe(4)
  expect(shop.store.state.answers).toHaveLength(1)
})

test('after a lost response the user is asked before the answers are sent again', async () => {
  const { answers } = shop.store.state
  const before = answers.length

  // A questionnaire for a single time says so itself, and leads on.
  const once = await shop.open('/pages/questionnaire/answer?id=2602', { signedIn: true })
  await loseResponse(once, '**/saveAnswer')
  await top(once).getByRole('radio', { name: '亲子' }).tap()
  await tap(once, '提交')
  await confirm(once, '接口请求出错')
  await tap(once, '提交')
  await confirm(once, '您已填写过该问卷')
  await arrives(once, '/pages/home/index')
  expect(answers).toHaveLength(before + 1)

  // A guest may answer any number of times.
  const guest = await shop.open('/pages/questionnaire/answer?id=2602')
  await loseResponse(guest, '**/saveAnswer')
  await top(guest).getByRole('radio', { name: '运动' }).tap()
  await tap(guest, '提交')
  await confirm(guest, '接口请求出错')
  await tap(guest, '提交')
  await choose(guest, '刚才的问卷可能已经提交', '取消')
  expect(answers).toHaveLength(before + 2)
  await tap(guest, '提交')
  await confirm(guest, '刚才的问卷可能已经提交')
  await confirm(guest, '问卷已填写完毕')
  expect(answers).toHaveLength(before + 3)
})

test('a refused questionnaire leads home, and one that did not load can not be sent', async () => {
  const refused = await shop.open('/pages/questionnaire/answer?id=404')
  await confirm(refused, '问卷不存在')
  await arrives(refused, '/pages/home/index')

  const failed = await shop.open('/pages/questionnaire/answer?id=2601', {
    before: (page) => page.route('**/getById', (route) => route.abort(), { times: 1 }),
  })
  await confirm(failed, '接口请求出错')
  expect(await top(failed).getByText('提交').count()).toBe(0)
  await tap(failed, '重试')
  await sees(failed, '提交')
})
