// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { senTrack } from '@/analytics/track'
import { saveToken, saveUser } from '@/store/user'
import { useBackend } from '../../../../tests/backend'
import { callsTo, ok, opened, pass, place, REFUSED, useMicroPage } from '../../../../tests/blocks'
import AudioGameDialog from './components/AudioGameDialog.vue'

const play = vi.hoisted(() => vi.fn())
vi.mock('@/platform/audio', () => ({ createPlayer: () => ({ play, stop: vi.fn() }) }))
vi.mock('@/analytics/track', async (original) => ({
  ...(await original<typeof import('@/analytics/track')>()),
  senTrack: vi.fn(),
}))
vi.mock('@/platform/dialogs')
useMicroPage()

const GAME = '/mallmarket/audioquizactivity/game/'
const question = (id: number) => ({
  id,
  name: `第${id}题`,
  optionA: '甲',
  optionB: '乙',
  optionC: '丙',
  correctOption: 'B',
  audioResource: `${id}.mp3`,
})
const activity = (id: number) => ({ id, audioQuestionBankList: [question(10 * id), question(10 * id + 1)] })

async function openQuiz(responses: Parameters<typeof useBackend>[0], { shareId = '', member = true } = {}) {
  saveToken(member ? 't' : '')
  saveUser({ id: member ? 1 : null, erpCid: 2 })
  const sent = useBackend(responses)
  const onClose = vi.fn()
  const quiz = await place(AudioGameDialog, { shareId }, { onClose })
  return { ...quiz, sent, onClose, events: () => vi.mocked(senTrack).mock.calls.map(([name]) => name) }
}

test('right answers go on by themselves, a wrong one waits; the wins are reported once', async () => {
  const quiz = await openQuiz({
    [`${GAME}getList`]: ok([activity(1)]),
    [`${GAME}lotteries`]: ok({ winUserPrizes: [], remainingAnswersNum: 1 }),
  })
  await quiz.tap('#audioGameStartBtn')
  expect(play).toHaveBeenLastCalledWith('10.mp3')
  await quiz.tap('#audioGameOption-1')
  await quiz.tap('#audioGameOption-0')
  await pass(1500)
  expect(quiz.text()).toContain('第11题')
  await quiz.tap('#audioGameOption-2')
  await pass(1500)
  expect(quiz.text()).toContain('本题正确答案是“B”')
  await quiz.tap('#audioGameContinueBtn')
  expect(callsTo(quiz.sent, 'lotteries').map(({ query }) => query)).toEqual([
    { id: '1', winsNum: '1', questionIds: '10,11' },
  ])
  expect(quiz.events()).toEqual(['ActivityPageView', 'ActivityClick', 'ActivityClick', 'ActivityResult'])
  await quiz.tap('#resultContinueBtn')
  expect(quiz.all('#audioGameStartBtn')).toHaveLength(1)
})

test('closing an answered question begins the next activity with its first; closing the last leaves', async () => {
  const quiz = await openQuiz({ [`${GAME}getList`]: ok([activity(1), activity(2)]) })
  await quiz.tap('#audioGameStartBtn')
  await quiz.tap('#audioGameOption-1')
  await quiz.tap('#audioGameCloseBtn')
  await quiz.tap('#audioGameStartBtn')
  await pass(2000)
  expect(quiz.text()).toContain('第20题')
  await quiz.tap('#audioGameCloseBtn')
  expect(quiz.onClose).toHaveBeenCalledOnce()
})

test('a result that could not be submitted is sent again with the same answers', async () => {
  let tries = 0
  const quiz = await openQuiz({
    [`${GAME}getList`]: ok([{ id: 1, audioQuestionBankList: [question(1)] }]),
    [`${GAME}lotteries`]: () => (tries++ ? ok({ winUserPrizes: [{ id: 3, prizeName: '券' }] }) : REFUSED),
  })
  await quiz.tap('#audioGameStartBtn')
  await quiz.tap('#audioGameOption-1')
  await pass(1500)
  expect(quiz.text()).toContain('成绩提交失败')
  await quiz.tap('重试')
  const [first, second] = callsTo(quiz.sent, 'lotteries')
  expect(second.query).toEqual(first.query)
  expect(quiz.all('#resultPrizeUseBtn-0')).toHaveLength(1)
})

test.each([
  ['游戏次数', 'activity_times_exhausted'],
  ['活动尚未开始', 'activity_not_started'],
  [[{ id: 1, audioQuestionBankList: [] }], 'activity_no_current'],
])('the response %o shows %s', async (response, picture) => {
  const quiz = await openQuiz({ [`${GAME}getList`]: ok(response) })
  await quiz.tap('#audioGameStartBtn')
  expect(quiz.all('.status')[0].getAttribute('src')).toContain(picture)
})

test('a guest signs in first, and comes back to the shared quiz', async () => {
  const quiz = await openQuiz({}, { shareId: '7', member: false })
  await quiz.tap('#audioGameStartBtn')
  expect(opened()).toContain('/pages/login/index?reUrl=/pages/activity/audio-game/index?id=7&share_type=dbh')
  expect(quiz.sent).toEqual([])
})
