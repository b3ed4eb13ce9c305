import type { Area } from '../routes'

const adverts: Area = ({ content }) => {
  content.addAdverts('WECHAT_MOMENTS', { imgUrl: '/pictures/banners/new-year.png' })
  // Shows once a day.
  content.addAdverts('OPEN_ADV', {
    imgUrl: '/pictures/dressing/open-screen.png',
    linkUrl: '/pages/micro-page/index?id=2009',
    bgColor: '#5b2c39',
    showMinutes: 2,
    intervalNumber: 1,
    intervalTime: 24,
  })

  return {
    'GET /mallapi/advertisementinfo/detail': ({ query }) => content.advertsAt(query.bigClass)[0],
    'GET /mallapi/advertisementinfo/list': ({ query }) => content.advertsAt(query.bigClass),
  }
}

export default adverts
