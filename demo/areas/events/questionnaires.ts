import { refuse } from '../../protocol'
import type { Area } from '../../routes'

interface Questionnaire {
  title: string
  questions: object[]
  linkUrl: string
  /** A member may answer it a single time. */
  isOnce?: boolean
}

const option = (value: number, label: string, type = false) => ({ value, label, type })

/** One question of every kind, in an order that reads well. */
const QUESTIONS = [
  {
    type: 9,
    answer: ['wreath', 'flowers', 'concert'].map((name, index) => ({
      imageUrl: `/pictures/activities/slides/${name}.png`,
      pageUrl: `/pages/memberactivity/detail/index?id=${['401', '403', '406'][index]}`,
    })),
  },
  {
    type: 10,
    answer: '<p><b>谢谢你来参加青禾的活动</b></p><p>三分钟，帮我们把下一场办得更好。</p>',
  },
  { title: '怎么称呼你？', name: '称呼', type: 1, require: true, hint: '例如：小禾', input_type: 'text' },
  {
    title: '最近一次参加的是哪一类活动？',
    name: '活动类型',
    type: 3,
    require: true,
    options: [option(1, '手作与插花'), option(2, '亲子'), option(3, '运动'), option(4, '其他', true)],
  },
  {
    title: '<b>你是从哪里知道的？</b>',
    name: '了解渠道',
    type: 4,
    require: true,
    options: [
      option(1, '青禾悦选 APP'),
      option(2, '店内海报'),
      option(3, '朋友推荐'),
      option(4, '其他', true),
    ],
  },
  { title: '方便参加活动的时间', name: '时间', type: 5 },
  { title: '给这次活动打几分？', name: '评分', type: 8, require: true },
  {
    title: '完成下面的句子',
    name: '句子',
    type: 7,
    content: '我最喜欢$input，因为$input。',
  },
  { title: '晒一晒你的作品', name: '作品', type: 6, upload_num_max: 3 },
  { title: '还有什么想对我们说的？', name: '建议', type: 2, hint: '想学什么、想在哪一层办，都可以写' },
]

const numbered = (questions: { type: number }[]) => {
  let num = 0
  return questions.map((question, index) => ({
    id: `26${index}`,
    index,
    num: question.type < 9 ? ++num : '',
    answer: '',
    ...question,
  }))
}

const QUESTIONNAIRES: Record<string, Questionnaire> = {
  2601: {
    title: '会员活动调研',
    questions: numbered(QUESTIONS),
    linkUrl: '/pages/memberactivity/list/index',
  },
  2602: {
    title: '一句话投票',
    questions: numbered([QUESTIONS[3]]),
    linkUrl: '',
    isOnce: true,
  },
}

const questionnaires: Area = ({ answers }) => ({
  'POST /vrm-customer-admin/wxQuesquestionnaire/getById': ({ body }) => {
    const found = QUESTIONNAIRES[String(body.id)] ?? refuse('问卷不存在')
    const hasAnswered = answers.some(
      ({ questionnaireId, member_card }) =>
        String(questionnaireId) === String(body.id) && member_card === body.memberCard,
    )
    if (found.isOnce && body.memberCard && hasAnswered) refuse('您已填写过该问卷')
    const { title, questions, linkUrl } = found
    return { title, text: JSON.stringify(questions), linkUrl }
  },
  'POST /vrm-customer-admin/wxQuesquestionnaire/saveAnswer': ({ body }) => {
    if (!QUESTIONNAIRES[String(body.questionnaireId)]) refuse('问卷不存在')
    answers.push(body)
  },
})

export default questionnaires
