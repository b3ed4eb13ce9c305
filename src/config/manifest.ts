const SECOND = 1000

/** What the app shell takes at launch; the server's theme later recolours and renames the tabs. */
export const manifest = {
  name: '青禾悦选APP',
  entryPage: 'pages/home/index',
  timeouts: {
    request: 60 * SECOND,
    upload: 60 * SECOND,
    download: 60 * SECOND,
  },
  tabBar: {
    color: '#666666',
    selectedColor: '#cb0101',
    backgroundColor: '#ffffff',
    borderStyle: 'black',
  },
}

export interface TabItem {
  index: number
  text: string
  iconPath: string
  selectedIconPath: string
}

const tabIcons = '/static/public/img/icon/'

/** The five tabs in order. Their pictures ship with the app; the server may change only the texts. */
export const tabItems: readonly Readonly<TabItem>[] = [
  { index: 0, text: '青禾美妆', iconPath: `${tabIcons}1-001.jpg`, selectedIconPath: `${tabIcons}1-002.jpg` },
  { index: 1, text: '青禾好物', iconPath: `${tabIcons}2-001.jpg`, selectedIconPath: `${tabIcons}2-002.jpg` },
  { index: 2, text: '逛逛', iconPath: `${tabIcons}3-001.jpg`, selectedIconPath: `${tabIcons}3-002.jpg` },
  { index: 3, text: '购物车', iconPath: `${tabIcons}4-001.jpg`, selectedIconPath: `${tabIcons}4-002.jpg` },
  { index: 4, text: '我的', iconPath: `${tabIcons}5-001.jpg`, selectedIconPath: `${tabIcons}5-002.png` },
]
