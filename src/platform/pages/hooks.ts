import { inject, onScopeDispose, ref, type InjectionKey, type Ref } from 'vue'
import type { Page, PageHooks } from './stack'

export const PAGE: InjectionKey<Page> = Symbol('page')
export const PAGE_VIEW: InjectionKey<Readonly<Ref<HTMLElement | null>>> = Symbol('page view')

/** The page that a component stands in, with its route, its options and its share card. */
export function usePage(): Page {
  const page = inject(PAGE)
  if (!page) throw new Error('usePage() is for components of a page')
  return page
}

/** The page's own element, for pop-ups that must outlive the part of the page that opened them. */
export const usePageView = () => inject(PAGE_VIEW, ref(null))

/** Once the user has begun something on this page, it is not dropped from a full stack to make room for new pages. */
export function staysBelow(hasBegun = () => true) {
  const { reasonsToStay } = usePage()
  reasonsToStay.add(hasBegun)
  onScopeDispose(() => reasonsToStay.delete(hasBegun))
}

/** Registers for the page around the component, until the component goes. */
function pageHook<Name extends keyof PageHooks>(name: Name) {
  return (hook: PageHooks[Name]) => {
    const hooks = usePage().hooks[name]
    hooks.add(hook)
    onScopeDispose(() => hooks.delete(hook))
  }
}

/** The page was opened, with its decoded query. Only fires for hooks registered in the page's own setup. */
export const onLoad = pageHook('load')
/**
 * The page came on screen: opened, uncovered, or the app came back to the front. For the last the hook gets `true`: the user
 * goes on where they were, and keeps what they have chosen.
 */
export const onShow = pageHook('show')
/** The page was covered or closed, or the app left the front. */
export const onHide = pageHook('hide')
/** The page was closed. */
export const onUnload = pageHook('unload')
export const onPullDownRefresh = pageHook('pullDownRefresh')
export const onReachBottom = pageHook('reachBottom')
export const onPageScroll = pageHook('scroll')
/** The tab bar's item of this page was tapped. */
export const onTabItemTap = pageHook('tabItemTap')
/** Supplies the share card in place of `page.share`. */
export const onShareMessage = pageHook('share')
