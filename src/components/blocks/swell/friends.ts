import { shallowRef } from 'vue'
import { asksForLogin, isReported, withoutWords } from '@/api/errors'
import { helpApi, inviteListApi, type HelpResult, type Invitation } from '@/api/inflation'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { initPage } from '@/app/session'
import { useSubmit } from '@/composables/submit'
import { holdLoading, showModal } from '@/platform/dialogs'
import { usePage, type Page } from '@/platform/pages'
import { writeStorage } from '@/platform/storage'
import { getUserInfo } from '@/store/user'
import { listOf } from '@/utils/values'
import type { SwellGame } from './act'
import { CHANNEL, type Task } from './tasks'

/** The pages whose link has helped already. It helps once, however often the block is mounted. */
const helpedPages = new WeakSet<Page>()

/** Helps the friend whose card opened this page. Gives what the help dialog shows. */
export function useHelp() {
  const page = usePage()
  const { shareId, newUser } = page.options
  const helpInfo = shallowRef<HelpResult>()

  async function help(userTaskId: Id) {
    helpedPages.add(page)
    await initPage()
    helpInfo.value = (await withoutWords(() => unwrap(helpApi({ userTaskId })))) ?? undefined
  }

  /** The page helps by itself, so after a failure nothing else on it would let the friend try again. */
  async function helpOrAsk(userTaskId: Id): Promise<void> {
    try {
      await help(userTaskId)
    } catch (error) {
      if (!isReported(error)) throw error
      if (asksForLogin(error)) return
      const { message: content } = error as Error
      if (await showModal({ title: '好友助力', content, confirmText: '重试' })) await helpOrAsk(userTaskId)
    }
  }

  if (newUser) writeStorage('newUser', CHANNEL)
  if (shareId && !helpedPages.has(page)) void helpOrAsk(shareId)
  return helpInfo
}

/** The friends who helped with an invite task; `inviteList` is undefined while their dialog is closed. */
export function useInvitations({ act }: SwellGame, activityId: () => Id) {
  const inviteList = shallowRef<Invitation[]>()

  const { submit: showInvitations } = useSubmit(async ({ id }: Task) => {
    const query = {
      current: 1,
      size: 50,
      activityId: activityId(),
      inviteId: getUserInfo()?.id,
      userTaskId: id,
    }
    inviteList.value = listOf((await unwrap(inviteListApi(query)).finally(holdLoading()))?.records)
    if (inviteList.value.length) void act.reload()
  })

  return { inviteList, showInvitations }
}
