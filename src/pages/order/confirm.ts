import { showModal } from '@/platform/dialogs'

/** Asks before a step that can't be undone. */
export const confirmStep = (content: string) =>
  showModal({ content, cancelText: '我再想想', confirmColor: 'var(--red)' })
