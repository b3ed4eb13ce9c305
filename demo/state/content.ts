import type { Advert } from '@/api/adverts'
import type { DesignedPage } from '@/api/records/design'

/** What operators set up. Any area may add to it. */
export function createContent() {
  const adverts = new Map<string, Advert[]>()
  const advertsAt = (placement: string) => adverts.get(placement) ?? []

  return {
    advertsAt,

    /** The placement is the `bigClass` of the requests. The detail endpoint sends the first one, the list all. */
    addAdverts: (placement: string, ...added: Advert[]) =>
      void adverts.set(placement, [...advertsAt(placement), ...added]),

    /** Designed pages, found by their id. */
    pages: [] as DesignedPage[],

    /** Go into the theme's `customFiled`. */
    themeStyles: {} as Record<string, unknown>,
  }
}
