import { BAKERY, BOUTIQUE, brandOfShop, brandPicture, smallShops, STATIONER } from '../../brands'
import { categoryOf } from '../../goods'
import type { ShopKey } from '../../shops'
import type { State } from '../../state'

/** Name, drawing, price, list price and stock. */
type Row = [name: string, art: string, price: number, was?: number, stock?: number]

/** Goods by "main category/sub-category", or by a main category alone. */
type Shelves = Record<string, Row[]>

// prettier-ignore
const STOCK: [shopId: string, background: ShopKey, shelves: Shelves][] = [
  [BOUTIQUE, 'home', {
    '茶叶/绿茶': [['兰山云雾 明前头采 100g', 'leaf-fluttering-in-wind', 168, 198], ['山居冷泡茶 12 包', 'teacup-without-handle', 59]],
    '茶器/壶与杯': [['手作粗陶侧把壶', 'teapot', 328, 398], ['青瓷小口花器', 'amphora', 218]],
    '茶点': [['桂花茶月饼 六枚', 'moon-cake', 88], ['三色糯米团子', 'dango', 36, 42]],
  }],
  [STATIONER, 'tech', {
    '书写/钢笔 & 墨水': [['黄铜钢笔 EF 尖', 'fountain-pen', 189, 239], ['学生练字钢笔', 'black-nib', 49], ['速干彩墨 四色装', 'droplet', 68, 68, 0]],
    '书写/铅笔与中性笔': [['雪松木铅笔 12 支', 'pencil', 24], ['按动中性笔 6 支', 'pen', 19.9, 29], ['安全蜡笔 24 色', 'crayon', 39]],
    '纸品/手账本': [['布面方格手账本', 'notebook', 58, 78], ['花纹封面日记本', 'notebook-with-decorative-cover', 66], ['活页账本 A5', 'ledger', 45, 45, 0], ['线圈便签本', 'spiral-notepad', 12]],
    '纸品/日历 100% 再生纸': [['每日一撕 单向历', 'tear-off-calendar', 79, 99], ['桌面月历', 'spiral-calendar', 29]],
    '纸品/信笺书签': [['棉纸信封 20 枚', 'envelope', 16], ['黄铜镂空书签', 'bookmark', 22], ['彩色索引贴', 'bookmark-tabs', 9.9]],
    '画材/水彩': [['固体水彩 36 色', 'artist-palette', 159, 199], ['松鼠毛水彩笔', 'paintbrush', 86], ['原木画框 八开', 'framed-picture', 72, 72, 0]],
    '桌面小物': [['不粘胶剪刀', 'scissors', 26], ['金属回形针 一罐', 'paperclip', 8.8], ['榉木直尺', 'straight-ruler', 15], ['软木板图钉', 'pushpin', 11], ['黄铜放大镜', 'magnifying-glass-tilted-left', 98, 128], ['十五分钟沙漏', 'hourglass-not-done', 54]],
  }],
  [BAKERY, 'food', { 面包: [['黄油可颂 四只装', 'croissant', 32, 38], ['乡村法棍', 'baguette-bread', 18], ['碱水结', 'pretzel', 14, 14, 0]] }],
]

/** Opens the small shops and fills their shelves. */
export function seedStock({ catalogue }: State) {
  for (const { id, name, floor } of smallShops) {
    const contact = { address: `青禾百货总店 ${floor}`, phone: `0571-88001${id}` }
    catalogue.shops.push({ id, name, floor, imgUrl: brandPicture('logo', id), ...contact })
  }

  let id = 5800
  for (const [shopId, shop, shelves] of STOCK) {
    const { name: shopName, floor } = brandOfShop(shopId)!
    for (const [path, rows] of Object.entries(shelves)) {
      const [brandCategoryShopFirst, brandCategoryShopSecond] = path.split('/')
      for (const [name, art, price, was, stock] of rows) {
        const place = { shopId, shopName, floor, brandCategoryShopFirst, brandCategoryShopSecond }
        const fields = { ...categoryOf(shop === 'tech' ? 'home' : shop), ...place, saleNum: (++id * 37) % 90 }
        catalogue.add({ id: String(id), shop, name, art, price, was, stock, fields })
      }
    }
  }
}
