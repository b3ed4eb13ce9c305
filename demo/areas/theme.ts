import type { ServerTheme } from '@/api/content'
import type { Area } from '../routes'

const styles = {
  topTabbarIconColor: '#1c1c1f',
  topTabbarIconBackgroundColor: '#ffffff',
  topTabbarBorderColor: '#ededf1',
  topTabbarSplitLineColor: '#ededf1',
  integralTab: '-1',
  spuPriceStyle: 2,
  spuPicPriceBg: '/pictures/marks/price.png',
  leftColor: '#c8232c',
  rightColor: '#5d4a4a',
}

const look: Omit<ServerTheme, 'customFiled'> = {
  backgroundColor: 'gradual-scarlet',
  themeColor: 'red',
  tabbarBackgroundColor: '#ffffff',
  tabbarColor: '#5d5d66',
  tabbarSelectedColor: '#dd2a33',
  tabbarBorderStyle: 'black',
  tabbarItem: {
    info: [
      { index: 0, text: '青禾美妆', pagePathId: '1001' },
      { index: 1, text: '青禾好物', pagePathId: '1002' },
      { index: 2, text: '逛逛', pagePathId: '1003' },
      { index: 3, text: '购物车' },
      { index: 4, text: '我的' },
    ],
  },
}

const theme: Area = ({ content }) => ({
  'GET /mallapi/thememobile': () => ({
    ...look,
    customFiled: JSON.stringify({ ...styles, ...content.themeStyles }),
  }),
})

export default theme
