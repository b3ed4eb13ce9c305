import { webUrl as webUrlOf } from '@/app/links'
import { appConfig } from '@/config/settings'
import { shareProgramToChat, type ProgramCard } from '@/platform/chat-cards'
import { showToast } from '@/platform/dialogs'
import { isDismissed } from '@/platform/share'
import { sharePageLink } from './page-defaults'

interface Card extends Omit<ProgramCard, 'webUrl'> {
  webUrl?: string
  /** The page of this app that shows the same, where its path is another one. */
  page?: string
}

async function send(card: Card) {
  const fallback = card.webUrl || appConfig.h5HostUrl || webUrlOf(card.path)
  if (shareProgramToChat) return shareProgramToChat({ ...card, webUrl: fallback })
  const copied = await sharePageLink({ ...card, path: card.page ?? card.path })
  if (copied) void showToast(copied)
}

/**
 * Shares a page to a WeChat chat, as a card of the mini program. Without WeChat, the page's web URL is shared or
 * copied. The caller tells the user about "failed"; "dismissed" means that the user has closed the share sheet.
 */
export const shareProgramCard = (card: Card) =>
  send(card).then(
    () => 'shared' as const,
    (reason: unknown) => (isDismissed(reason) ? ('dismissed' as const) : ('failed' as const)),
  )
