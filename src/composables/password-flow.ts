import { attempt, isRefusal, unlessDone, unlessRefused } from '@/api/errors'
import { succeeded } from '@/api/parts'
import { editPassword, passwordCheck, setPassword } from '@/api/pay-code'
import { unwrap } from '@/api/request'
import { loadPaySettings, updatePaySettings } from '@/app/payments/pay-password'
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
import { returnAfterLogin } from './login-return'
import { useStep } from './step'
import { useSubmit } from './submit'

interface Flow {
  isFirstSetting: boolean
  /** Whether the server has no password yet. That may differ from what the flow began with. */
  isUnset: boolean
  /** Whether the member has passed the verification. Without it, an existing password can't be replaced. */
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
 * The three pages on which a member sets the payment password. The data that one page passes to the next belongs to
 * that page alone: it is never stored or put into a URL, and disappears with the page.
 */
export function createPasswordFlow({ verification, newPassword, confirmation }: Steps) {
  const flows = new WeakMap<Page, Flow>()
  const isStep = ({ route }: Page) =>
    [verification, newPassword, confirmation].includes(`/${route}` as PageUrl)

  function open(url: PageUrl, flow: Flow) {
    if (navigateTo(url)) flows.set(topPage.value!, flow)
  }

  /** Closes the flow's other pages below the given one. There may be fewer than two, if the stack was full. */
  function closeStepsBelow(page: Page) {
    const pages = getCurrentPages()
    let index = pages.indexOf(page)
    while (index > 0 && isStep(pages[index - 1])) closePage(pages[--index])
  }

  /** Asks the server whether this is the current password. */
  const holds = async (password: string) =>
    succeeded(await unlessRefused(passwordCheck({ password }, { quiet: true })))

  /**
   * Finds out whether there is a password, and corrects the flow: the server refuses to set a first one if there is,
   * and to change one if there isn't. Only a verified member can do either. Returns undefined if the server can't be
   * asked.
   */
  async function learn(flow: Flow) {
    const settings = await attempt(loadPaySettings())
    if (!settings) return undefined
    const isSet = isOn(settings.isActive)
    if (flow.isProven) Object.assign(flow, { isUnset: !isSet, isFirstSetting: flow.isFirstSetting && !isSet })
    return isSet
  }

  return {
    /** Called when the member has passed the verification: opens the page for the new password. */
    start({ isFirstSetting }: Pick<Flow, 'isFirstSetting'>) {
      const flow = { isFirstSetting, isUnset: isFirstSetting, isProven: true }
      open(newPassword, flow)
      void learn(flow)
    },

    /** For the two pages after the verification. */
    usePasswordPage() {
      const page = usePage()
      // The login page closes the flow's pages, and their data is gone. So the flow starts again.
      returnAfterLogin(() => {
        const flow = flows.get(page)
        return flow && (flow.isProven ? verification : newPassword)
      })

      return {
        /** Whether the page was opened by the flow, not by a link. */
        isInTurn: () => flows.has(page),

        /** For a first password no verification is needed, as the server refuses it if there is one already. */
        beginFirstSetting: () =>
          void flows.set(page, { isFirstSetting: true, isUnset: true, isProven: false }),

        propose(password: string) {
          const flow = flows.get(page)
          if (flow) open(confirmation, { ...flow, password })
        },

        matches: (password: string) => password !== '' && password === flows.get(page)?.password,

        /**
         * Saves the new password. `done` is told whether it is the first one. By then, this is the flow's only page
         * that is still open.
         */
        useSaving(done: (isFirstSetting: boolean) => unknown) {
          let wasRefused = false

          /** The browser may have repeated it, and the repetition alone be refused. To change it twice does no harm. */
          function change(password: string) {
            const send = () => unwrap(editPassword({ password }))
            return unlessDone(send(), () => send().then(() => true))
          }

          const { submit } = useStep({
            on: targets.payPassword,
            // A page that opens later has another password, and would try that one before the member has confirmed it.
            resumes: false,
            async send() {
              const { isFirstSetting, isUnset, password = '' } = flows.get(page)!
              wasRefused = false
              try {
                await (isUnset ? unwrap(setPassword({ password })) : change(password))
              } catch (error) {
                wasRefused = isRefusal(error)
                throw error
              }
              updatePaySettings({ isActive: '1' })
              return isFirstSetting
            },
            /**
             * Whether the new password holds. Wrong ones may lock it, so it is not tried while there is none, nor when its
             * change was refused.
             */
            async find() {
              const flow = flows.get(page)
              if (!flow?.password) return undefined
              const mayHold = flow.isUnset ? isOn((await loadPaySettings())?.isActive) : !wasRefused
              if (!mayHold || !(await holds(flow.password))) return undefined
              updatePaySettings({ isActive: '1' })
              return flow.isFirstSetting
            },
            /** If there is a password already and the member is not verified, the verification replaces this page. */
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

          /** The password of an earlier page may still be on its way. This one is newer, so it is sent after that. */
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
