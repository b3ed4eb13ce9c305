import type { RainInfo } from '@/api/rain'
import { imgUrl } from '@/utils/pictures'

export const rainPicture = (file: string) => imgUrl(`live/home/${file}`)

export const gamePictures = (info: RainInfo) => ({
  title: info.topImg || rainPicture('red-packet-top.png'),
  closed: info.unclaimedStyleImage || imgUrl('paradise/redpackage/red-packet.png'),
  opened: info.claimedStyleImage || imgUrl('paradise/redpackage/oprn-redpacket.png'),
})
