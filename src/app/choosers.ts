import type { ParkStore } from '@/api/parking'
import type { ShopTakeAddress, UserAddress } from '@/api/records/address'
import {
  closePage,
  getCurrentPages,
  navigateTo,
  pageUrl,
  replacePage,
  topPage,
  usePage,
  type Page,
  type QueryValues,
} from '@/platform/pages'

/** A photo that was cut to the shape of a card: local files, and the part of the photo in its own pixels. */
export interface CroppedImage {
  originalUrl: string
  croppedUrl: string
  cropInfo: { x: number; y: number; width: number; height: number }
}

/** What each page that chooses something returns, by its route. */
export interface Choices {
  /** The search page returns what to search for, when a results page has opened it. */
  '/pages/base/search/index': { name: string; shopId: string; searchType: string }
  '/pages/gift/diy/create-gift-card/cropper-image': CroppedImage
  '/pages/parkinglot/select-store/index': ParkStore
  '/pages/user/user-address/list/index': UserAddress
  /** Undefined when the user confirmed with no point selected. */
  '/pages/user/user-hold-address/index': ShopTakeAddress | undefined
}

type Answer = (choice: never) => void

/** For each open chooser, the function that returns the choice to the page that opened it. */
const answers = new WeakMap<Page, Answer>()

/**
 * Opens a page that chooses something. `onChosen` gets the choice; it is not called when the user goes back without
 * choosing. The current page always stays open below the chooser, even if the stack is full.
 */
export function openChooser<Route extends keyof Choices>(
  route: Route,
  { query, onChosen }: { query?: QueryValues; onChosen: (choice: Choices[Route]) => unknown },
) {
  const asker = topPage.value
  if (!asker || !navigateTo(pageUrl(route, query), { beyondLimit: true })) return
  const chooser = topPage.value!
  chooser.reasonsToStay.add(() => true)
  answers.set(chooser, (choice: Choices[Route]) => {
    if (getCurrentPages().includes(asker)) onChosen(choice)
  })
}

/** A choice made after a reload, until the page that asked for it is open again. */
let waiting: { asker: string; route: string; choice: unknown; query: QueryValues } | undefined

/**
 * Opens a chooser from a page that restores its own state after a reload, such as the checkout. The choice reaches the
 * page even if it was reloaded meanwhile. `onChosen` also gets the query with which the chooser was opened.
 */
export function useChooser<Route extends keyof Choices>(
  route: Route,
  onChosen: (choice: Choices[Route], query: QueryValues) => unknown,
) {
  const page = usePage()
  if (waiting?.asker === page.fullPath && waiting.route === route) {
    const { choice, query } = waiting
    waiting = undefined
    onChosen(choice as Choices[Route], query)
  }
  return (query: QueryValues) =>
    openChooser(route, {
      query: { ...query, askedBy: page.fullPath },
      onChosen: (choice) => onChosen(choice, query),
    })
}

/**
 * Used by the page that chooses. The returned function passes the choice on and closes the page. It returns false, and
 * does nothing, when no page has asked for a choice, as when a link has opened the chooser.
 */
export function useHandBack<Route extends keyof Choices>() {
  const page = usePage()
  return (choice: Choices[Route]): boolean => {
    const answer = answers.get(page)
    if (answer) {
      answer(choice as never)
      return closePage(page)
    }
    const { askedBy: asker } = page.options
    if (!asker) return false
    waiting = { asker, route: `/${page.route}`, choice, query: page.options }
    return replacePage(page, asker, { isReopened: true })
  }
}
