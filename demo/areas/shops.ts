import type { Area } from '../routes'
import { shops } from '../shops'
import { FavouriteType } from '../state/favourites'

const shopsArea: Area = ({ catalogue, favourites }) => ({
  'GET /mallapi/shopinfo/:id': ({ params, user }) => {
    const collectId = favourites.find(user, FavouriteType.Shop, params.id)?.id
    return {
      ...catalogue.shop(params.id),
      ...(params.id === shops.beauty.id && { brandId: '1', wxworkQrcode: '/pictures/marks/fans-code.png' }),
      selfSupport: 1,
      collectId,
      collectCount: 1286 + Number(Boolean(collectId)),
    }
  },

  'GET /mallapi/brandvipmember/getBrandVipMember': () => ({
    brandVipConfig: { notJoinPic: '/pictures/marks/join-brand.png' },
  }),
})

export default shopsArea
