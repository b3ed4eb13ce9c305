import type { DemoGoods } from '../state/goods'

/** The fourth level of categories. Goods with the same drawing are of one kind. */
// prettier-ignore
const KINDS: Record<string, string | undefined> = {
  lipstick: '口红', 'kiss-mark': '唇釉', 'lotion-bottle': '精华', 'nail-polish': '美甲', soap: '洁面', mirror: '美妆工具',
  rose: '身体护理', bouquet: '香水', tulip: '护手霜', bubbles: '沐浴', coat: '大衣', handbag: '女包', dress: '连衣裙',
  scarf: '围巾', gloves: '手套', jeans: '牛仔裤', 'high-heeled-shoe': '女鞋', socks: '袜子', 'womans-hat': '帽子',
  purse: '钱包', ring: '首饰', 'running-shoe': '跑鞋', 'hiking-boot': '户外鞋', basketball: '篮球', badminton: '羽毛球',
  backpack: '背包', 'running-shirt': '运动上衣', 'ping-pong': '乒乓球', tennis: '网球', 'billed-cap': '运动帽',
  'teddy-bear': '毛绒玩具', 'baby-bottle': '喂养', 'puzzle-piece': '拼图', kite: '户外玩具', crayon: '绘画',
  locomotive: '小火车', 'yo-yo': '益智玩具', candle: '香薰', 'couch-and-lamp': '沙发', 'potted-plant': '绿植',
  teapot: '茶具', basket: '收纳', amphora: '花器', 'fork-and-knife-with-plate': '餐具', bed: '床品',
  'teacup-without-handle': '茶叶', 'hot-beverage': '咖啡', 'honey-pot': '蜂蜜', tangerine: '水果',
  'chocolate-bar': '巧克力', cookie: '饼干', 'wine-glass': '葡萄酒', 'moon-cake': '糕点', chestnut: '坚果',
  strawberry: '鲜果', candy: '糖果', headphone: '耳机', camera: '相机', watch: '智能手表', laptop: '电脑',
  'video-game': '游戏', keyboard: '键盘', microphone: '麦克风',
}

export const kindOf = ({ art }: DemoGoods) => KINDS[art] ?? ''

/** The kinds among some goods, each with the picture of its first. */
export const kindsOf = (goods: DemoGoods[]) =>
  goods
    .filter((item, index) => kindOf(item) && goods.findIndex(({ art }) => art === item.art) === index)
    .map((item) => ({ id: item.art, name: kindOf(item), picUrl: item.picUrls[0] }))
