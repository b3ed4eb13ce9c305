import { readFileSync } from 'node:fs'
import type { AudioQuestion, AudioQuizActivity, QuizResponse, QuizResult } from '@/api/audio-quiz'
import { pictured } from '../../design/entries'
import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import { perMember } from '../../state/basics'

const FOLDER = 'demo/areas/games/recordings'

/** A recording, the word asked about, and what it could mean; the right meaning comes first here. */
const BANK: [recording: string, word: string, ...meanings: string[]][] = [
  ['q1', '“嘎哈”是什么意思？', '干什么', '哈哈大笑', '吃螃蟹'],
  ['q2', '“埋汰”是什么意思？', '脏、不干净', '埋在地里', '淘汰'],
  ['q3', '“嘚瑟”是什么意思？', '显摆、炫耀', '冷得发抖', '弹琴'],
  ['q4', '“敞亮”是什么意思？', '大方、痛快', '开着灯', '窗户很大'],
  ['q5', '“磨叽”是什么意思？', '动作慢、啰嗦', '磨豆腐', '生气'],
  ['q6', '“旮沓”是什么意思？', '地方、角落', '衣服', '冰块'],
]

/** The index of the right meaning, so that it isn't always the first. */
const RIGHT = [1, 0, 2, 2, 1, 0]

const questions = BANK.map(([recording, name, right, ...others], index): AudioQuestion => {
  const [optionA, optionB, optionC] = others.toSpliced(RIGHT[index], 0, right)
  return {
    id: String(3121 + index),
    name,
    optionA,
    optionB,
    optionC,
    correctOption: 'ABC'[RIGHT[index]],
    audioResource: `/pictures/quiz/${recording}.mp3`,
  }
})

const activity = (id: string, first: number): AudioQuizActivity => ({
  id,
  status: 1,
  sharePicUrl: pictured('live/dbh/share'),
  audioQuestionBankList: questions.slice(first, first + 3),
})

const ACTIVITIES = [activity('3120', 0), activity('3130', 3)]
const ATTEMPTS = 3

/** Two rounds of the dialect quiz. The first right answer wins a coupon, the second a draw. */
const quiz: Area = ({ coupons, prizes, uploads }) => {
  coupons.addOffer({ id: '3173', name: '答题满99减15', reduceAmount: 15, premiseAmount: 99, isShow: '0' })
  const add = (path: string, file: string) =>
    uploads.set(path, { type: 'audio/mpeg', data: readFileSync(`${FOLDER}/${file}.mp3`) })
  for (const [recording] of BANK) add(`quiz/${recording}.mp3`, recording)
  add('live/dbh/failed-music.mp3', 'right')
  add('live/dbh/success-music.mp3', 'wrong')

  const played = perMember(() => ({ attempts: 0 }))

  return {
    'GET /mallmarket/audioquizactivity/game/getList': ({ member }): QuizResponse =>
      played(member()).attempts < ATTEMPTS ? ACTIVITIES : '游戏次数',

    'GET /mallmarket/audioquizactivity/game/getOne': ({ member, query }): QuizResponse => {
      if (played(member()).attempts >= ATTEMPTS) return '游戏次数'
      return ACTIVITIES.find(({ id }) => id === query.id) ?? '暂无活动'
    },

    'GET /mallmarket/audioquizactivity/game/lotteries': ({ member, query }): QuizResult => {
      const wins = Number(query.winsNum)
      const ids = query.questionIds.split(',')
      const mine = played(member())
      if (!ACTIVITIES.some(({ id }) => id === query.id) || !(wins >= 0 && wins <= ids.length)) {
        refuse('答题记录有误')
      }
      if (mine.attempts >= ATTEMPTS) refuse('今日答题次数已用完')
      mine.attempts++
      const won = { actId: query.id, prizeSource: '东北话小游戏' }
      const winUserPrizes = [
        wins > 0 &&
          prizes.pay(member(), 3, {
            ...won,
            prizeType: 3,
            prizeName: '满99减15优惠券',
            prizeValue: '3173',
            prizeImg: pictured('lottery/prize/admission-tickets'),
          }),
        wins > 1 &&
          prizes.win(member(), 3, {
            ...won,
            prizeType: 2,
            prizeName: '大转盘抽奖机会',
            relatedActivityId: '3105',
            prizeImg: pictured('lottery/prize/ferris-wheel'),
          }),
      ]
      return {
        winUserPrizes: winUserPrizes.flatMap((prize) => (prize ? prizes.recordOf(prize) : [])),
        remainingAnswersNum: ATTEMPTS - mine.attempts,
      }
    },
  }
}

export default quiz
