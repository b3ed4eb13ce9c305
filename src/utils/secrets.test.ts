import { expect, test } from 'vitest'
import { maskSecrets } from './secrets'

test('secrets are hidden by their names, at any depth and in any form', () => {
  const secret = [
    'password passWord pwd oldPwd PASSWORD_NEW payPassword token phoneToken third-session thirdSession auth',
    'Authorization code smsCode phoneverCode messageCode creditCard cardNumber bankCardNo tAcNo t_ac_no',
    'accountNo accntNo certNo idCardNo idCard vatBankAccount taxpayerBankAccount paymentDetail transferId',
  ].flatMap((names) => names.split(' '))
  const open = 'id phone authorName passWay barCode orderId sceneCode skuId method'.split(' ')
  const record = Object.fromEntries([...secret, ...open].map((name) => [name, 'x']))
  const masked = maskSecrets([{ deep: record }]) as [{ deep: Record<string, string> }]
  expect(Object.keys(record).filter((name) => masked[0].deep[name] === 'x')).toEqual(open)
  expect(record.password).toBe('x')

  expect(maskSecrets('https://x.example/a?id=1&third-session=abc#/b?pwd=1')).toBe(
    'https://x.example/a?id=1&third-session=******#/b?pwd=******',
  )
  expect(maskSecrets('/a?url=https://x.example?token=abc')).toBe('/a?url=https://x.example?token=******')
  expect(maskSecrets('/a?url=%2Fb%3Fid%3D1%26token%3Dabc')).toBe('/a?url=%2Fb%3Fid%3D1%26token%3D******')
  expect(maskSecrets('/payBankCard/getCardDetail/6222020200112233')).toBe('/payBankCard/getCardDetail/******')
  expect(maskSecrets({ data: '{"list":[{"cardNo":"62"}]}' })).toEqual({
    data: '{"list":[{"cardNo":"******"}]}',
  })
  expect(maskSecrets({ code: 60001, msg: '失败', data: { code: '1234' } })).toEqual({
    code: 60001,
    msg: '失败',
    data: { code: '******' },
  })
  // An open gift belongs to whoever knows its id.
  expect(maskSecrets({ route: 'pages/gift/give/receive/index', options: { id: '5' } })).toEqual({
    route: 'pages/gift/give/receive/index',
    options: '******',
  })
  expect(maskSecrets('/pages/coupon/coupon-give-receive/index?id=5')).not.toContain('5')
  expect(maskSecrets('/mallapi/gifttransfer/5')).toBe('/mallapi/gifttransfer/******')
  const url = '/vrm-accnt-api/rest?method=vrm.coupon.receivepresentcoupon'
  expect(maskSecrets({ url, params: { orderId: '5' } })).toEqual({ url, params: '******' })

  const loop: Record<string, unknown> = {}
  loop.loop = loop
  expect(JSON.stringify(maskSecrets(loop))).toContain('…')
})
