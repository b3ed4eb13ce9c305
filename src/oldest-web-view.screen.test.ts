import { test } from 'vitest'
import { useShop } from '../tests/shop'
import { follow, pay, sees, tap } from '../tests/steps'

const shop = useShop()

/** Runs in the browser, before the app. Takes out what came after Chrome 99, the oldest web view that the app supports. */
function forgetNewer() {
  const Typed = Object.getPrototypeOf(Int8Array)
  const newer: [owner: object, names: string][] = [
    [Array, 'fromAsync'],
    [Array.prototype, 'toReversed toSorted toSpliced with'],
    [Typed.prototype, 'toReversed toSorted with'],
    [String.prototype, 'isWellFormed toWellFormed'],
    [Object, 'groupBy'],
    [Map, 'groupBy'],
    [
      Set.prototype,
      'difference intersection isDisjointFrom isSubsetOf isSupersetOf symmetricDifference union',
    ],
    [Promise, 'try withResolvers'],
    [URL, 'canParse parse'],
    [Response, 'json'],
    [AbortSignal, 'any timeout'],
    [AbortSignal.prototype, 'throwIfAborted'],
    [Document.prototype, 'startViewTransition'],
    [Element.prototype, 'checkVisibility'],
    [HTMLElement.prototype, 'hidePopover inert popover showPopover togglePopover'],
    [window, 'Iterator navigation'],
  ]
  for (const [owner, names] of newer) for (const name of names.split(' ')) Reflect.deleteProperty(owner, name)
}

test('the app starts and sells on the web view of Chrome 99', async () => {
  const page = await shop.open('', { signedIn: true, before: (phone) => phone.addInitScript(forgetNewer) })
  await sees(page, '美妆馆')
  await follow(page, '/pages/goods/goods-detail/index?id=5016')
  await tap(page, '立即购买')
  await tap(page, '立即支付')
  await pay(page)
  await sees(page, '支付成功')
})
