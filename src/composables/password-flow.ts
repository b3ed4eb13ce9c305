import { attempt, unlessRefused } from '@/api/errors'
import { succeeded } from '@/api/parts'
import { editPassword, passwordCheck, setPassword } from '@/api/pay-code'
import { unwrap } from '@/api/request'
import { loadPaySettings, updatePaySettings } from '@/app/pay-password'
import { holdLoading } from '@/platform/dialogs'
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
import { stepState, whenOver } from '@/store/steps'
import { targets } from '@/store/targets'
import { isOn } from '@/utils/values'
import { returnAfterLogin } from './expired-login'
import { useStep } from './step'
import { useSubmit } from './submit'

interface Flow {
  isFirstSetting: boolean
  /** The server has no password yet. The flow may have begun with another idea of that. */
  isUnset: boolean
  /** The member has proved who he is. Without that, a password that exists can't be replaced. */
  isProven: boolean
  /** The first entry of the new password. */
  password?: string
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
  const holds = async (password: string) =>
    succeeded(await unlessRefused(passwordCheck({ password }, { quiet: true })))

  /**
   * The server refuses a first password when there is one already, and a change when there is none. A proven member may
   * do either. Who has not proved himself can't replace a password. Returns whether there is one, if that is known.
   */
  async function learn(flow: Flow) {
    const settings = await attempt(loadPaySettings())
    if (!settings) return undefined
    const isSet = isOn(settings.isActive)
    if (flow.isProven) Object.assign(flow, { isUnset: !isSet, isFirstSetting: flow.isFirstSetting && !isSet })
    return isSet
  }

  return {
    /** The member has proved who he is, and goes on to the new password. */
    start({ isFirstSetting }: Pick<Flow, 'isFirstSetting'>) {
      const flow = { isFirstSetting, isUnset: isFirstSetting, isProven: true }
      open(newPassword, flow)
      void learn(flow)
    },

    /** For the two pages after the verification. */
    usePasswordPage() {
      const page = usePage()
      // Signing in again loses what the pages have handed on, so the flow begins anew.
      returnAfterLogin(() => {
        const flow = flows.get(page)
        return flow && (flow.isProven ? verification : newPassword)
      })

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
         * Saves the new password. `done` hears whether it is the first. By then this page is the only one left of the
         * flow.
         */
        useSaving(done: (isFirstSetting: boolean) => unknown) {
          const { submit } = useStep({
            // A page that opens later has another password, and does not go on with this one.
            on: () => targets.payPassword,
            async send() {
              const { isFirstSetting, isUnset, password = '' } = flows.get(page)!
              await unwrap(isUnset ? setPassword({ password }) : editPassword({ password }))
              updatePaySettings({ isActive: '1' })
              return isFirstSetting
            },
            async find() {
              const flow = flows.get(page)
              if (!flow?.password || !(await holds(flow.password))) return undefined
              updatePaySettings({ isActive: '1' })
              return flow.isFirstSetting
            },
            /** It may be that there is a password already, which only a proven member can replace. */
            async failed() {
              const flow = flows.get(page)
              if (!flow || !(await learn(flow)) || flow.isProven) return
              closeStepsBelow(page)
              replacePage(page, verification)
            },
            done(isFirstSetting) {
              flows.delete(page)
              closeStepsBelow(page)
              return done(isFirstSetting)
            },
            said: '支付密码已设置',
            isFree: true,
          })

          /** Another entry may still be on its way, whose page was left. This one is newer, and comes after it. */
          return useSubmit(async () => {
            if (stepState(targets.payPassword) === 'pending') {
              await whenOver(targets.payPassword, 'pending').finally(holdLoading())
              const flow = flows.get(page)
              if (flow) await learn(flow)
            }
            await submit()
          })
        },
      }
    },
  }
}
