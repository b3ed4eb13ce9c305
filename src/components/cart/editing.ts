import { shoppingCartDel } from '@/api/cart'
import { userCollectAdd } from '@/api/favourites'
import type { CartLine } from '@/api/records/cart'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { shoppingCartCount } from '@/app/cart-badge'
import { useSubmit } from '@/composables/submit'
import { holdLoading, showModal, showToast } from '@/platform/dialogs'
import { linesOf } from './lines'
import type { CartList } from './list'
import type { Selection } from './selection'

const ask = (content: string) => showModal({ content, cancelText: '我再想想', confirmColor: '#ff0000' })
const idsOf = (lines: CartLine[]) => lines.map(({ id }) => id)
const deleteLines = (ids: Id[]) => unwrap(shoppingCartDel({ ids }))

export function useCartEditing(list: CartList, selection: Selection) {
  /** After a lost response the lines may be deleted all the same. */
  const readAgain = { onFailed: () => list.load() }

  async function deleteAndReload(ids: Id[]) {
    await deleteLines(ids)
    void shoppingCartCount()
    await selection.repage()
  }
  const { submit: remove } = useSubmit<Id[], void>((...ids) => deleteAndReload(ids).finally(holdLoading()), {
    ...readAgain,
    inTurn: true,
  })

  async function removeTicked() {
    const { lines } = selection
    if (await ask(`确认将这${lines.length}个宝贝删除`)) await remove(...idsOf(lines))
  }

  /** Adds the goods to the favourites. Their lines stay in the cart. */
  const { submit: collect } = useSubmit(
    async (...relationIds: Id[]) => {
      await unwrap(userCollectAdd({ type: '1', relationIds }))
      void showToast('收藏成功', { icon: 'success' })
      await selection.repage()
    },
    { inTurn: true },
  )

  const { submit: clearInvalid } = useSubmit(async () => {
    const lines = linesOf(list.cart?.invalidData)
    if (!lines.length || !(await ask('确认清空失效的宝贝吗'))) return
    await deleteLines(idsOf(lines)).finally(holdLoading())
    list.cart!.invalidData = []
  }, readAgain)

  return { remove, removeTicked, collect, clearInvalid }
}
