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

/** What each page that chooses something hands back, by its route. */
export interface Choices {
  /** The results page asks for another search. */
  '/pages/base/search/index': { name: string; shopId: string; searchType: string }
  '/pages/gift/diy/create-gift-card/cropper-image': CroppedImage
  '/pages/parkinglot/select-store/index': ParkStore
  '/pages/user/user-address/list/index': UserAddress
  /** Without a point when the user confirmed with none selected. */
  '/pages/user/user-hold-address/index': ShopTakeAddress | undefined
}

type Answer = (choice: never) => void

/** The open choosers, each with the way back to what asked for it. */
const answers = new WeakMap<Page, Answer>()

/**
 * Opens a page that chooses something. `onChosen` gets what it hands back; it is not called when the user goes back
 * without choosing. The current page stays open below the chooser, however many pages there are.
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

/** What was chosen after a reload, until the page that had asked is open again. */
let waiting: { asker: string; route: string; choice: unknown; query: QueryValues } | undefined

/**
 * Chooses for a page that finds its own state again after a reload, such as the checkout: the choice then reaches it too.
 * `onChosen` also gets the query with which the chooser was opened.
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
 * For the page that chooses: the returned function hands the choice back and closes the page. It returns false, and
 * does nothing, when no page had asked, as after a link.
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
    return replacePage(page, asker)
  }
}
