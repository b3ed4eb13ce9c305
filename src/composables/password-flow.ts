import { attempt } from '@/api/errors'
import { succeeded } from '@/api/parts'
import { checkSilently, editPassword, setPassword } from '@/api/pay-code'
import { unwrap } from '@/api/request'
import { loadPaySettings, updatePaySettings } from '@/app/pay-password'
import { isUnconfirmed } from '@/app/unconfirmed'
import {
  closePage,
  getCurrentPages,
  navigateTo,
  replacePage,
  topPage,
  usePage,
  type Page,
  type PageUrl,
} from '@/platform/pages'
import { isOn } from '@/utils/values'
import { returnAfterLogin } from './expired-login'

interface Flow {
  isFirstSetting: boolean
  /** The server has no password yet. The flow may have begun with another idea of that. */
  isUnset: boolean
  /** The member has proved who he is. Without that, a password that exists can't be replaced. */
  isProven: boolean
  /** The first entry of the new password. */
  password?: string
  /** A response to that password was lost, so the server may have it already. */
  mayBeSaved?: boolean
}

interface Steps {
  verification: PageUrl
  newPassword: PageUrl
  confirmation: PageUrl
}

/**
 * The three pages on which a member sets the payment password. What one page hands to the next belongs to that page
 * alone: it is never stored or put into a URL, and is gone with the page.
 */
export function createPasswordFlow({ verification, newPassword, confirmation }: Steps) {
  const flows = new WeakMap<Page, Flow>()
  const isStep = ({ route }: Page) =>
    [verification, newPassword, confirmation].includes(`/${route}` as PageUrl)

  function open(url: PageUrl, flow: Flow) {
    if (navigateTo(url)) flows.set(topPage.value!, flow)
  }

  /** Closes the flow's own pages below the given one: on a full stack there are fewer than two. */
  function closeStepsBelow(page: Page) {
    const pages = getCurrentPages()
    let index = pages.indexOf(page)
    while (index > 0 && isStep(pages[index - 1])) closePage(pages[--index])
  }

  /** There may have been another password before: only the server knows whether this one holds. */
  const holds = async (password: string) => succeeded(await attempt(checkSilently({ password })))

  return {
    /** The member has proved who he is, and goes on to the new password. */
    start: ({ isFirstSetting }: Pick<Flow, 'isFirstSetting'>) =>
      open(newPassword, { isFirstSetting, isUnset: isFirstSetting, isProven: true }),

    /** For the two pages after the verification. */
    useStep() {
      const page = usePage()
      // Signing in again loses what the pages have handed on, so the flow begins anew.
      returnAfterLogin(() => {
        const flow = flows.get(page)
        return flow && (flow.isProven ? verification : newPassword)
      })

      /**
       * The server refuses a first password when there is one already, and a change when there is none. A proven
       * member does the other at the next try. Who has not proved himself can't replace a password.
       */
      async function learnFromRefusal(flow: Flow) {
        const settings = await attempt(loadPaySettings())
        if (!settings) return
        const isUnset = !isOn(settings.isActive)
        if (flow.isProven) Object.assign(flow, { isUnset, isFirstSetting: flow.isFirstSetting && isUnset })
        else if (!isUnset) {
          closeStepsBelow(page)
          replacePage(page, verification)
        }
      }

      return {
        /** Whether the page before this one has led here. */
        isInTurn: () => flows.has(page),

        /** A first setting needs no proof: the server refuses it once there is a password. */
        beginFirstSetting: () =>
          void flows.set(page, { isFirstSetting: true, isUnset: true, isProven: false }),

        propose(password: string) {
          const flow = flows.get(page)
          if (flow) open(confirmation, { ...flow, password })
        },

        matches: (password: string) => password !== '' && password === flows.get(page)?.password,

        /**
         * Resolves once the server has the password, with whether it was the first. By then this page is the only one
         * left of the flow.
         */
        async save() {
          const flow = flows.get(page)!
          const { isFirstSetting, isUnset, password = '' } = flow
          try {
            await unwrap(isUnset ? setPassword({ password }) : editPassword({ password }))
          } catch (error) {
            const isRefused = !isUnconfirmed(error)
            flow.mayBeSaved ||= !isRefused
            if (!flow.mayBeSaved || !(await holds(password))) {
              if (isRefused) await learnFromRefusal(flow)
              throw error
            }
          }
          updatePaySettings({ isActive: '1' })
          flows.delete(page)
          closeStepsBelow(page)
          return { isFirstSetting }
        },
      }
    },
  }
}
