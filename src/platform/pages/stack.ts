import { computed, markRaw, reactive, ref, shallowReactive, shallowRef, type Component } from 'vue'
import type { RouteSettings } from '@/config/routes'
import { onAppHide, onAppShow } from '../launch'
import { parseUrl, withQuery, type ParsedUrl, type Query, type QueryValues } from './url'

const PAGE_LIMIT = 10

export interface PageScroll {
  scrollTop: number
}

/** What the share menu sends of a page. */
export interface ShareCard {
  title: string
  /** A line under the title. */
  desc?: string
  imageUrl: string
  path: string
  success?: () => void
}

/** A page's hooks, by the events that run them. */
export interface PageHooks {
  load: (query: Query) => unknown
  show: (isAppReturn?: boolean) => unknown
  hide: () => unknown
  unload: () => unknown
  pullDownRefresh: () => unknown
  reachBottom: () => unknown
  scroll: (scroll: PageScroll) => unknown
  tabItemTap: () => unknown
  share: () => ShareCard
}

type HookSets = { [Name in keyof PageHooks]: Set<PageHooks[Name]> }

export interface Page {
  readonly key: number
  readonly route: string
  readonly options: Query
  readonly fullPath: string
  readonly settings: RouteSettings
  readonly hooks: HookSets
  /** While one of these returns true, a full stack doesn't drop the page. See `staysBelow`. */
  readonly reasonsToStay: Set<() => boolean>
  /** What the page exposes for other pages to call by name. */
  methods: Record<string, ((...values: never[]) => unknown) | undefined>
  /** The card that the share menu sends, unless the page uses `onShareMessage`. */
  readonly share: ShareCard & { scene: string }
  shareMenu: boolean
  /** Colour of the status bar's text, where that is not black. Its route says so, unless its bar does. */
  statusText: 'white' | undefined
  /** The same while a view lies over the whole page. The page's own may change meanwhile, as when the theme arrives. */
  viewText: 'black' | 'white' | undefined
  /** Whether it can be pulled down to refresh. Its route says so, unless only one of its tabs can. */
  pullDown: boolean
  /** The route that back leads to, where that is not the page below. */
  backTo: string | undefined
  /** What its bar says; empty where that has no title. */
  title: string
  /** Whether something other than the user's own back or home button has closed it. Typed texts then go on. */
  isClosedByLink: boolean
  /** "leaving" pages are off the stack and only finish their transition. */
  state: 'loading' | 'standing' | 'failed' | 'leaving'
  component: Component | undefined
}

interface Setup {
  routes: readonly RouteSettings[]
  loadFile: (route: string) => Promise<{ default: Component }>
}

let setup: Setup = { routes: [], loadFile: () => Promise.reject(new Error('no pages yet')) }

/** Tells the stack once, before the first page, which pages there are. */
export function installPages(pages: Setup) {
  setup = pages
}

/** The tab pages that were visited since the last relaunch. They stay alive beside the stack. */
export const tabPages = shallowReactive<Page[]>([])
const currentTab = shallowRef<Page>()
const pushedPages = shallowReactive<Page[]>([])
const leavingPages = shallowReactive<Page[]>([])
/** "pushed" while the page on top slides in over the one below it. */
export const arrival = ref<'still' | 'pushed'>('still')
/** True while the user drags the top page off the one below it. */
export const isDragged = ref(false)
/** Milliseconds that pages are given to slide in or out. */
const SLIDE = 300

const stack = computed(() => (currentTab.value ? [currentTab.value, ...pushedPages] : [...pushedPages]))
export const topPage = computed<Page | undefined>(() => stack.value.at(-1))
/** What lies over the tab pages and their bar. */
export const upperPages = computed(() => [...pushedPages, ...leavingPages])

/** The open pages, the first one first and the one on screen last. */
export const getCurrentPages = (): readonly Page[] => stack.value

/** The components of pages whose chunks are loaded; these render at once. */
const components = new Map<string, Component>()

/** Fetches a page's file ahead of the page. */
export async function fetchPageFile(route: string) {
  if (components.has(route)) return
  const file = await setup.loadFile(route)
  components.set(route, markRaw(file.default))
}

interface Opening {
  /**
   * The app itself opens the page again: after a reload, by the browser's back button, after a sign-in, or because a chooser
   * returns to it. Its drafts go on. Where the user opens a page, it begins anew.
   */
  isReopened?: boolean
}

type OpeningListener = (page: Page, opening: Required<Opening>) => unknown
const openingListeners: OpeningListener[] = []
/** Calls the listener whenever a page gets an address, before its component is set up. */
export const onOpening = (listener: OpeningListener) => void openingListeners.push(listener)

function tellOpening(page: Page, { isReopened = false }: Opening = {}) {
  for (const listener of openingListeners) listener(page, { isReopened })
}

let lastKey = 0

function createPage({ route, query, fullPath }: ParsedUrl, settings: RouteSettings, opening?: Opening): Page {
  const page: Page = shallowReactive({
    key: ++lastKey,
    route,
    options: query,
    fullPath,
    settings,
    hooks: markRaw({
      load: new Set(),
      show: new Set(),
      hide: new Set(),
      unload: new Set(),
      pullDownRefresh: new Set(),
      reachBottom: new Set(),
      scroll: new Set(),
      tabItemTap: new Set(),
      share: new Set(),
    } satisfies HookSets),
    reasonsToStay: new Set(),
    methods: {},
    share: reactive({ title: '', imageUrl: '', path: '', scene: '' }),
    shareMenu: true,
    statusText: settings.statusText,
    viewText: undefined,
    pullDown: settings.pullDown ?? false,
    backTo: settings.backTo,
    title: '',
    isClosedByLink: false,
    state: components.has(route) ? 'standing' : 'loading',
    component: components.get(route),
  })
  tellOpening(page, opening)
  if (!page.component) void loadPage(page)
  return page
}

async function loadPage(page: Page) {
  try {
    await fetchPageFile(page.route)
    page.component = components.get(page.route)
    if (page.state === 'loading') page.state = 'standing'
  } catch (reason) {
    console.error(reason)
    if (page.state === 'loading') page.state = 'failed'
  }
}

/** Loads a missing file again. Some browsers keep a failed import until the document is reloaded. */
export const reloadApp = () => location.reload()

export function retryPage(page: Page) {
  if (page.component) page.state = 'standing'
  else reloadApp()
}

/** The page could not be rendered; it offers another try. */
export function pageFailed(page: Page) {
  page.state = 'failed'
}

/** Stores what the page's component exposes; null when it unmounts. */
export function exposeMethods(page: Page, methods: Page['methods'] | null) {
  page.methods = methods ?? {}
}

/** Runs a page's hooks of one kind. One that fails must not keep the others from running. */
export function runHooks<Name extends keyof PageHooks>(
  page: Page,
  name: Name,
  ...values: Parameters<PageHooks[Name]>
): unknown[] {
  return [...page.hooks[name]].map((hook) => {
    try {
      return (hook as (...given: typeof values) => unknown)(...values)
    } catch (reason) {
      reportError(reason)
      return undefined
    }
  })
}

let shownPage: Page | undefined
/** As `shownPage`, but it stays while the app is in the background. */
let lastShown: Page | undefined
let inFront = true

/** Tells pages that they were covered or uncovered, after every change of the stack. */
function settleShown() {
  const top = inFront ? topPage.value : undefined
  if (top === shownPage) return
  const before = shownPage
  const isAppReturn = top === lastShown
  shownPage = top
  lastShown = top ?? lastShown
  if (before && before.state !== 'leaving') runHooks(before, 'hide')
  // A page whose file is still loading is shown by `pageCreated`.
  if (top && createdPages.has(top)) runHooks(top, 'show', isAppReturn)
}

const createdPages = new WeakSet<Page>()
let onEveryLoad: (page: Page) => void = () => {}

/** What every page does first when it loads. */
export function beforeEveryLoad(task: (page: Page) => void) {
  onEveryLoad = task
}

/** The page's component has been set up and is about to render for the first time. */
export function pageCreated(page: Page) {
  createdPages.add(page)
  reloadPage(page)
}

/** Runs a page's load and show hooks with its own options: when it opens, and again after a silent sign-in. */
export function reloadPage(page: Page) {
  onEveryLoad(page)
  runHooks(page, 'load', page.options)
  if (page === shownPage) runHooks(page, 'show')
}

/**
 * Lets the page on screen load again what it loads whenever it shows: its data is known to have changed. The user has not
 * left it, so it keeps what they have chosen, as when the app returns.
 */
export const refreshShown = () => void (shownPage && runHooks(shownPage, 'show', true))

onAppShow(() => {
  inFront = true
  settleShown()
})
onAppHide(() => {
  inFront = false
  settleShown()
})

function close(page: Page, sliding = false) {
  page.state = 'leaving'
  if (page === shownPage) runHooks(page, 'hide')
  runHooks(page, 'unload')
  if (!sliding || !motion.slides) return
  leavingPages.push(page)
  setTimeout(() => leavingPages.splice(leavingPages.indexOf(page), 1), SLIDE)
}

const givingUp: (() => unknown)[] = []
/** Calls the listener when the user taps a home button. */
export const onGivenUp = (listener: () => unknown) => void givingUp.push(listener)

/** Whoever taps a home button gives up their drafts. Otherwise only the page on top is theirs to close. */
function closePushed({ isGivenUp = false } = {}) {
  if (isGivenUp) for (const listener of givingUp) listener()
  else for (const page of pushedPages.slice(0, -1)) page.isClosedByLink = true
  for (const page of pushedPages.splice(0).reverse()) close(page)
}

interface Target {
  parsed: ParsedUrl
  settings: RouteSettings
}

function findPage(url: string): Target | undefined {
  const parsed = parseUrl(url)
  const settings = setup.routes.find(({ path }) => path === parsed.route)
  return settings && { parsed, settings }
}

export const isPage = (url: string) => findPage(url) !== undefined

export const isTab = (url: string) => findPage(url)?.settings.tab !== undefined

let stand = () => {}
/** Whether a page is open. A link from outside the app opens its page above that one. */
export const firstPage = new Promise<void>((resolve) => (stand = resolve))

const changed: (() => void)[] = []
/** Calls the listener after every change of the stack. */
export const onStackChange = (listener: () => void) => void changed.push(listener)

let slid: ReturnType<typeof setTimeout> | undefined

/** Pages don't slide where the browser has moved them itself, as Safari does with a swipe. */
export const motion = { slides: true }

function finish(how: typeof arrival.value): true {
  clearTimeout(slid)
  arrival.value = motion.slides ? how : 'still'
  if (arrival.value === 'pushed') slid = setTimeout(() => (arrival.value = 'still'), SLIDE)
  settleShown()
  for (const listener of changed) listener()
  stand()
  return true
}

/** Gives the page the URL that opens it as it is now, so that a reload or a new sign-in keeps what was chosen there. */
export function updateUrl(page: Page, url: string) {
  const { query, fullPath } = parseUrl(url)
  const isAnother = fullPath !== page.fullPath
  Object.assign(page, { options: query, fullPath })
  if (isAnother) tellOpening(page)
  for (const listener of changed) listener()
}

/** As `updateUrl`, for a few values of the query. */
export const setQuery = (page: Page, values: QueryValues) =>
  updateUrl(page, withQuery(`/${page.route}`, { ...page.options, ...values }))

/*
 * The five ways to open a page. Each returns whether there was such a page: a path that names none leaves the
 * current page in place. A tab page is only ever switched to, whichever way it is asked for.
 */

/** Whether the user has begun something on the page on top, which would be lost if another page replaced it. */
export const topMustStay = () => [...(topPage.value?.reasonsToStay ?? [])].some((isReason) => isReason())

/**
 * At the limit the new page replaces the current one, unless that must stay. `beyondLimit` is for pages that hand
 * something back and are soon closed again.
 */
export function navigateTo(url: string, { beyondLimit = false } = {}): boolean {
  const target = findPage(url)
  if (!target) return false
  if (target.settings.tab !== undefined) {
    for (const page of pushedPages) page.isClosedByLink = true
    return switchTab(url)
  }
  if (stack.value.length >= PAGE_LIMIT && !beyondLimit && !topMustStay()) return redirectTo(url)
  pushedPages.push(createPage(target.parsed, target.settings))
  return finish('pushed')
}

export function redirectTo(url: string, opening?: Opening): boolean {
  const target = findPage(url)
  if (!target) return false
  if (target.settings.tab !== undefined) return switchTab(url)
  const replaced = pushedPages.pop()
  if (replaced) close(replaced)
  else currentTab.value = undefined
  pushedPages.push(createPage(target.parsed, target.settings, opening))
  return finish('still')
}

export function switchTab(url: string, { isGivenUp = false } = {}): boolean {
  const target = findPage(url)
  if (target?.settings.tab === undefined) return false
  closePushed({ isGivenUp })
  const open = tabPages.find(({ route }) => route === target.parsed.route)
  const page = open ?? createPage(target.parsed, target.settings)
  if (!open) tabPages.push(page)
  // A tab that is alive takes a link's query; a plain switch leaves it the one it has.
  else if (Object.keys(target.parsed.query).length) {
    Object.assign(open, { options: target.parsed.query, fullPath: target.parsed.fullPath })
  }
  currentTab.value = page
  return finish('still')
}

export function reLaunch(url: string, opening?: Opening): boolean {
  const target = findPage(url)
  if (!target) return false
  closePushed()
  currentTab.value = undefined
  for (const page of tabPages.splice(0)) close(page)
  const page = createPage(target.parsed, target.settings, opening)
  if (target.settings.tab === undefined) pushedPages.push(page)
  else {
    tabPages.push(page)
    currentTab.value = page
  }
  return finish('still')
}

/** Closes as many pages as asked for; the first page of the stack always stays. */
export function navigateBack(delta = 1): boolean {
  const closing = Math.min(delta, stack.value.length - 1)
  if (closing < 1) return false
  const closed = pushedPages.splice(-closing)
  for (const page of closed.reverse()) close(page, page === closed[0])
  return finish('still')
}

/** The pages below from before a reload. Only the browser's history still has them, so `history.ts` opens the last. */
export const earlierPages = shallowReactive({ count: 0, openLast: () => {} })

function returnToEarlier() {
  // Back on a tab leaves the app.
  if (!earlierPages.count || topPage.value?.settings.tab !== undefined) return false
  earlierPages.openLast()
  return true
}

/** The URL that back leads to from the page on top, unless that is the page below. */
export function detourBack() {
  const below = stack.value.at(-2)
  const backTo = topPage.value?.backTo
  const hasBelow = below !== undefined || earlierPages.count > 0
  return hasBelow && backTo && backTo !== below?.route ? `/${backTo}` : undefined
}

/** After a reload the page that had asked for a choice is gone, but not its URL. */
function returnToAsker() {
  const { askedBy } = topPage.value?.options ?? {}
  return askedBy !== undefined && redirectTo(askedBy, { isReopened: true })
}

/** What back does on the page on top, whichever way the user goes back. False when it is the only page. */
export function leavePage(): boolean {
  const detour = detourBack()
  if (!detour) return navigateBack() || returnToEarlier() || returnToAsker()
  return isTab(detour) ? switchTab(detour) : reLaunch(detour)
}

/** Closes this page and no other, also when it is covered. False when it is the only page or already closed. */
export function closePage(page: Page): boolean {
  if (page === topPage.value) return navigateBack()
  const index = pushedPages.indexOf(page)
  if (index < 0) return false
  pushedPages.splice(index, 1)
  close(page)
  return finish('still')
}

/** Puts another page in this one's place, also when it is covered. Does nothing when it is already closed. */
export function replacePage(page: Page, url: string, opening?: Opening): boolean {
  if (page === topPage.value) return redirectTo(url, opening)
  const index = pushedPages.indexOf(page)
  const target = findPage(url)
  if (index < 0 || !target) return false
  // Switching to a tab would close the pages that the user has opened since.
  if (target.settings.tab !== undefined) return closePage(page)
  pushedPages.splice(index, 1, createPage(target.parsed, target.settings, opening))
  close(page)
  return finish('still')
}
