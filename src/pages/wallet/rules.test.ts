import { beforeEach, expect, test, vi } from 'vitest'
import { clearStorage } from '@/platform/storage'
import { saveToken } from '@/store/user'
import { useBackend } from '../../../tests/backend'
import { regionColumns } from './cust-info/columns'
import { Operation, passwordUrl, payUrl } from './hand-off'
import { kindOf, maskCard } from './upload-bank-card/card'

vi.mock('@/platform/launch', async (original) => ({
  ...(await original<object>()),
  getInstalledVersion: async () => ({ id: 'com.shop' }),
}))

const PURSE = '/mallapi/purse/purse-'
const account = { available_balance: '0.00', mobile_phone: '138', t_ac_no: '62', cif_name: '林' }
const form = { cifName: '陈', idNo: '33', mobilePhone: '139', tAcNo: '99', messageCode: '1' }

beforeEach(() => {
  vi.stubGlobal('location', { origin: 'https://shop.example' })
  clearStorage()
  saveToken('a+b&c')
  useBackend({
    [`${PURSE}generateRand`]: { code: 0, data: { rand_jnl_no: '7', random: '+/=&' } },
    [`${PURSE}accountQuery`]: { code: 0, data: account },
  })
})

test('the bank’s pages get every value whole, and only the wallet’s own card', async () => {
  const opening = (await passwordUrl(Operation.Open, form)).searchParams
  expect(JSON.parse(JSON.parse(opening.get('data')!) as string)).toEqual(form)
  expect(['random', 'third_session', 'app_id'].map((key) => opening.get(key))).toEqual([
    '+/=&',
    'a+b&c',
    'com.shop',
  ])

  const change = (await passwordUrl(Operation.ChangePassword)).searchParams
  expect([...change.keys()].slice(0, 5).join()).toBe('data,randJnlNo,newRandom,newRandJnlNo,random')

  // An upgrade always sends a record, whose card, phone and name are the bank's.
  const upgrade = (await passwordUrl(Operation.Upgrade, form)).searchParams.get('data')!
  expect(upgrade).toBe(
    '{"cifName":"林","idNo":"33","mobilePhone":"138","tAcNo":"62","messageCode":"1","availableBalance":"0.00"}',
  )
  // Some of these pages read a value as it is written.
  expect(decodeURI((await passwordUrl(Operation.Upgrade, form)).search)).toContain(`?data=${upgrade}&`)
  expect([...(await payUrl('2')).searchParams.keys()].join()).toBe(
    'type,data,randJnlNo,random,client_type,app_id,third_session,url',
  )
})

test('a card shows its ends only, with or without blanks', () => {
  expect(['6226 2200 1234 5678', '6226220012345678', '12345678', 'x'].map(maskCard)).toEqual([
    '6226 **** **** 5678',
    '6226 **** **** 5678',
    '12345678',
    'x',
  ])
  expect([0, '3', '5', undefined].map(kindOf)).toEqual(['民生借记卡', '他行信用卡', '储蓄卡', '储蓄卡'])
})

test('districts hang under their cities, one without any is its own, and the prompts hold no code', () => {
  const row = (addr_code: string, addr_level: string, parent_addr_code: string) => ({
    ...{ addr_code, addr_level, parent_addr_code },
    addr_name: addr_code,
  })
  const columns = regionColumns([
    row('1', '1', ''),
    row('2', '2', '1'),
    row('3', '3', '2'),
    row('4', '4', '3'),
    row('5', '3', '2'),
  ])
  expect(columns).toMatchObject([
    { text: '请选择省', children: [{ text: '请选择市', children: [{ text: '请选择区', value: '' }] }] },
    {
      value: '2',
      children: [
        { value: '3', children: [{ value: '4' }] },
        { value: '5', children: [{ value: '5' }] },
      ],
    },
  ])
})
