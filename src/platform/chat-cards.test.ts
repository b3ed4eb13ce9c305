// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { chatApp } from './chat-app'
import { CHATS, shareProgramToChat, shareToChat } from './chat-cards'

vi.mock('./chat-app', () => ({ chatApp: { share: vi.fn() } }))
vi.mock('./data-url', () => ({ fetchAsDataUrl: async (url: string) => `data of ${url}` }))

test('WeChat gets the data of pictures that only the web view can read', async () => {
  const picture = 'blob:drawn'
  const thumbUrl = `data of ${picture}`
  await shareToChat!({ title: '新年转盘', url: 'https://shop/', picture }, CHATS)
  expect(chatApp!.share).toHaveBeenLastCalledWith(expect.objectContaining({ thumbUrl }))
  await shareProgramToChat!({
    title: '青禾商城',
    text: '听声答题',
    path: 'pages/home/index',
    picture,
    webUrl: '',
  })
  expect(chatApp!.share).toHaveBeenLastCalledWith(
    expect.objectContaining({ thumbUrl, description: '听声答题' }),
  )
})
