import type { Activity } from '@/api/activities'
import type { Area } from '../routes'

const lotteries: Record<string, Activity> = {
  9: {
    actInfo: {
      id: '9',
      goToUrl: '/pages/micro-page/index?id=2001',
      shareImg: '/pictures/banners/beauty.png',
    },
  },
}

const activities: Area = () => ({
  'GET /mallmarket/actmarket/actandprize': ({ query }) => lotteries[query.id] ?? { actInfo: {} },
  'GET /mallmarket/actmarket/share': () => '分享成功，多得一次抽奖机会',
})

export default activities
