import type { Article } from '@/api/articles'
import { findGoods } from './goods'
import { storeTime, timeText } from './state/basics'

export const categories = [
  { id: '1', name: '美妆' },
  { id: '2', name: '穿搭' },
  { id: '3', name: '家居' },
  { id: '4', name: '风味' },
  { id: '5', name: '运动' },
]

interface Draft {
  category: string
  title: string
  author: string
  /** Goods ids: the first two are pictured in the text. */
  goods: string[]
  /** Paragraphs; one that begins with "#" is a heading, one with ">" is set off. */
  text: string[]
}

const drafts: Draft[] = [
  {
    category: '1',
    title: '冬天嘴唇总起皮？先把这三步做对',
    author: '青禾美妆馆',
    goods: ['5001', '5002'],
    text: [
      '暖气一开，嘴唇最先抗议。很多人第一反应是多涂几次唇膏，其实顺序错了，涂得越多，皮起得越厉害。',
      '#一、先软化，再去角质',
      '用温热的毛巾敷一分钟，再拿棉签顺着唇纹轻轻带走翘起的死皮。不要撕，也不要用磨砂。',
      '#二、精华打底',
      '玻尿酸精华留一小滴给嘴唇，轻拍到不再发亮。它负责锁水，后面的口红才不会卡纹。',
      '>哑光口红不是冬天的禁区，缺的只是一层好底子。',
      '#三、薄涂两层',
      '第一层抿开，用纸巾压掉浮色，再上第二层。这样上色更匀，喝完水也不会斑驳。',
    ],
  },
  {
    category: '1',
    title: '敏感肌的一天：专柜老师的洗护清单',
    author: '青禾美妆馆',
    goods: ['5004', '5006', '5002'],
    text: [
      '换季泛红、摸起来像砂纸，多半是洗得太干净了。我们请专柜老师写下了她自己的一天。',
      '#早上：清水就好',
      '前一晚已经认真清洁过，早上用温水冲洗即可。真觉得油，再让氨基酸洁面皂在手上打出细泡，停留不超过二十秒。',
      '#晚上：十分钟黄金时间',
      '洗完澡十分钟内，趁皮肤还有潮气涂身体乳，用量可以比平时少三分之一。',
      '>记住一个原则：每次只换一样新东西，观察一周再换下一样。',
    ],
  },
  {
    category: '2',
    title: '一件驼色大衣，穿满一整个星期',
    author: '素织女装',
    goods: ['5007', '5010', '5012'],
    text: [
      '双面呢大衣贵在料子，也值在百搭。我们用同一件驼色大衣，配出了周一到周日。',
      '#周一到周五',
      '开会配同色高领，显得利落；见客户换一条酒红围巾，气色立刻上来。通勤路上走得多，直筒牛仔裤加一双平底鞋，不费力也不随便。',
      '#周末',
      '里面换成连帽卫衣，袖口露出一截白，整个人都轻了。',
      '>大衣的肩线对了，其他都可以将就。试穿时请垂手站直，缝线正好落在肩头就是合适。',
    ],
  },
  {
    category: '2',
    title: '通勤包怎么选：装得下电脑，也装得下心情',
    author: '素织女装',
    goods: ['5008', '5018'],
    text: [
      '包是每天都背的东西，好不好用，一周就知道。选之前先把每天要带的物件摊在桌上。',
      '#托特包',
      '开口大，拿东西快，适合文件和水杯多的人。头层牛皮会越用越亮，第一个月少淋雨，之后就随它去。',
      '#双肩包',
      '电脑超过一公斤半，就把重量还给两个肩膀。看背垫厚不厚，也看肩带能不能收紧。',
    ],
  },
  {
    category: '3',
    title: '十平米的客厅，也能有一盏灯的仪式感',
    author: '山房家居',
    goods: ['5024', '5026', '5025'],
    text: [
      '房子小，灯光就是家具。把顶灯关掉，在三个高度各点亮一处，空间会忽然变深。',
      '#高处',
      '一盏朝墙打的落地灯，让墙面替你发光。',
      '#中间',
      '沙发旁放一盆龟背竹，叶子的影子落在墙上，比挂画更生动。',
      '#低处',
      '茶几上一支雪松香薰蜡烛，晚饭后点半小时。',
      '>每次燃烧让表面完全化开再熄，蜡烛才不会越烧越深，成一口井。',
    ],
  },
  {
    category: '3',
    title: '收纳不是藏起来，是让东西有家可回',
    author: '山房家居',
    goods: ['5028'],
    text: [
      '买了很多盒子，家还是乱？问题往往不在盒子，而在没有给东西定地址。',
      '#先分人，再分类',
      '孩子的、老人的、自己的，各归各的篮子。谁用谁收，规则就立得住。',
      '#留三成空',
      '编织篮装到七成就停手。塞满的篮子没有人愿意再打开第二次。',
    ],
  },
  {
    category: '4',
    title: '明前龙井，三分钟泡出豆香',
    author: '晨光食集',
    goods: ['5029', '5027'],
    text: [
      '龙井怕的不是水不够热，是太热。八十度的水，茶叶才肯把香气慢慢说出来。',
      '#水温',
      '烧开后掀盖晾三分钟，或者先倒进公道杯转一转。',
      '#投茶',
      '一百五十毫升的水，三克茶，大约是一个瓶盖的量。',
      '#等待',
      '第一泡四十秒，看叶子站起来又沉下去。第二泡最好喝，别急着续水，留三分之一的茶底再添。',
    ],
  },
  {
    category: '4',
    title: '赣南脐橙到货：怎样一眼挑出甜的',
    author: '晨光食集',
    goods: ['5032'],
    text: [
      '这一批橙子凌晨四点采摘，当晚装车。到店的同事试吃了三箱，总结出三个办法。',
      '#看',
      '皮细、颜色深、蒂头还绿。个头中等的往往比大的甜。',
      '#掂',
      '同样大小，选重的那个，重的是水分。',
      '#放',
      '刚摘的橙子有一点冲，在通风处放两天，酸会退下去。',
      '>满 199 元同城当天送达，上午下单，晚饭后就能剥。',
    ],
  },
  {
    category: '4',
    title: '在家手冲一杯不输咖啡馆的咖啡',
    author: '晨光食集',
    goods: ['5030', '5034'],
    text: [
      '没有磨豆机也没关系，挂耳是最省心的开始。真正影响味道的是水流。',
      '#先闷，再冲',
      '倒入刚没过咖啡粉的水，数二十下。看见小气泡冒出来，说明香气醒了。',
      '#细水，绕圈',
      '分三次倒，每次等液面降下去一半。总时间两分钟上下。',
      '配一块黄油曲奇，下午就有了边界。',
    ],
  },
  {
    category: '5',
    title: '从零到五公里：给新手的四周计划',
    author: '北岸运动',
    goods: ['5014', '5019'],
    text: [
      '跑步最难的不是跑，是不要一开始就跑太快。能一边跑一边说话，就是刚好的速度。',
      '#第一周',
      '跑一分钟，走两分钟，重复八次。每周三回。',
      '#第二、三周',
      '跑的时间每次加一分钟。脚踝酸就歇一天，不算偷懒。',
      '#第四周',
      '连续跑二十五分钟，你会发现五公里已经在脚下。',
      '>鞋比计划重要：脚尖留一个拇指的余地，下午试鞋最准，那时脚最大。',
    ],
  },
  {
    category: '5',
    title: '周末去山里走走，背包里该放什么',
    author: '北岸运动',
    goods: ['5015', '5018'],
    text: [
      '近郊徒步不需要一身专业装备，但有五样东西，忘了会后悔。',
      '#水、雨衣、头灯、干袜子、糖',
      '水按每小时半升准备；山里的天说变就变，雨衣放在最上层；头灯是给迷路的傍晚准备的。',
      '#重的放中间',
      '贴着后背放最重的东西，走起来才不会被包拽着晃。',
      '防泼水的徒步靴第一次上山前，先在平地穿三天。',
    ],
  },
  {
    category: '5',
    title: '羽毛球初学者，先学会放松手腕',
    author: '北岸运动',
    goods: ['5017'],
    text: [
      '很多人打完球胳膊疼，是因为从头到尾都握得太紧。球拍应该像握着一只小鸟：不让它飞走，也不捏疼它。',
      '#击球的一瞬间才发力',
      '平时松，触球时紧，声音会从“噗”变成“啪”。',
      '#选拍',
      '新手选轻一些的 5U，挥得快，比什么都重要。',
    ],
  },
]

const FIRST_ID = 701

const goodsPicture = (id: string, view: number) =>
  `<p style="margin: 0.8em 0"><img src="/pictures/goods/${id}-${view}.png-jpg_w750_q70" width="800" height="800" alt="${findGoods(id)!.name}"></p>`

/** As the shop's editor writes it: sizes and colours in the text itself. */
function toHtml({ text, goods }: Draft) {
  const pictures = [goodsPicture(goods[0], 3), goods[1] ? goodsPicture(goods[1], 2) : '']
  const parts = text.map((line) => {
    if (line.startsWith('#')) return `<h3 style="margin-top: 1em">${line.slice(1)}</h3>`
    if (line.startsWith('>'))
      return `<blockquote style="margin: 1em 0; padding: 0.5em 1em; background: #f5f5f7; border-left: 3px solid #e53c43">${line.slice(1)}</blockquote>`
    return `<p>${line}</p>`
  })
  parts.splice(1, 0, pictures[0])
  parts.push(pictures[1])
  return parts.join('')
}

export type Entry = Article & { categoryId: string; readNum: number }

export const articles: Entry[] = drafts.map((draft, index) => ({
  id: String(FIRST_ID + index),
  categoryId: draft.category,
  articleTitle: draft.title,
  authorName: draft.author,
  picUrl: `/pictures/articles/${FIRST_ID + index}.png`,
  updateTime: timeText(storeTime().subtract(index * 31 + 5, 'hour')),
  articleContent: toHtml(draft),
  articleInfoItemList: draft.goods.map((spuId) => ({ spuId })),
  readNum: (index * 7) % 12,
}))
