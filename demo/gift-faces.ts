/** The designs of the gift cards: a name, a drawing of the Noto emoji set, and the colours of the background. */
export const FACES = {
  heart: { name: '青禾心意卡', art: 'wrapped-gift', background: ['#7f5d3d', '#d2ab7c'] },
  spring: { name: '新春纳福卡', art: 'red-paper-lantern', background: ['#8f1a22', '#e2574c'] },
  birthday: { name: '生日快乐卡', art: 'birthday-cake', background: ['#c2527d', '#f5a9b8'] },
  thanks: { name: '感恩有你卡', art: 'bouquet', background: ['#2f6b57', '#93c5a5'] },
  moon: { name: '月满团圆卡', art: 'moon-cake', background: ['#25294f', '#6a6fb3'] },
  child: { name: '童趣成长卡', art: 'teddy-bear', background: ['#2f7cb5', '#9ed2ee'] },
  packet: { name: '青禾红包卡', art: 'red-envelope', background: ['#c9621a', '#f6b95c'] },
}

export type Face = keyof typeof FACES

export const RED_PACKET_TYPE = '99'

/** The fields of a card of that design. */
export const faced = (face: Face) => ({
  cdtNo: face === 'packet' ? RED_PACKET_TYPE : `0${Object.keys(FACES).indexOf(face) + 1}`,
  cdtName: FACES[face].name,
  imgUrl: `/pictures/gift/faces/${face}.png`,
})
