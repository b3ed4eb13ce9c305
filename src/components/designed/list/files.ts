import { shallowReactive, type Component } from 'vue'
import type { PageBlock } from '@/api/records/design'
import { blocks, type Block } from '@/components/blocks/blocks'
import { preloadPicture } from '@/platform/files'
import { formatImg750 } from '@/utils/filters'

/** The tabs render fewer types of blocks than micro-pages. A shop's home brings a table of its own. */
export type Edition = 'tab' | 'micro' | Record<string, Block>

/** No page shows more blocks than this before it is scrolled, as a rule. */
export const FIRST_SCREEN = 5
/** So many of them come with the page's first frame. */
export const FIRST_FRAME = 3

/** The block that draws an entry in this edition, if any does. */
export function blockOf({ componentName }: PageBlock, edition: Edition): Block | undefined {
  const table: Record<string, Block> = typeof edition === 'string' ? blocks : edition
  const block = Object.hasOwn(table, componentName) ? table[componentName] : undefined
  return edition !== 'tab' || block?.onTabs ? block : undefined
}

const NOTHING: Component = Object.assign(() => null, { inheritAttrs: false })
const fetched = shallowReactive(new Map<Block, Component>())

/** Nothing while its file is still to come. */
export const componentOf = (block: Block) => ('component' in block ? block.component : fetched.get(block))

/** Fetches the files that entries need. A block whose file does not come draws nothing. */
export async function fetchBlocks(entries: PageBlock[], edition: Edition) {
  const needed = new Set(entries.map((entry) => blockOf(entry, edition)))
  await Promise.all(
    [...needed].map(async (block) => {
      if (!block || !('file' in block) || fetched.has(block)) return
      const file = await block.file().catch((reason) => reportError(reason))
      fetched.set(block, file?.default ?? NOTHING)
    }),
  )
}

interface Pictured {
  imageUrls?: unknown
  swiperList?: { imageUrl?: string }[]
}

/** Nobody waits longer for the pictures of a page whose record is here. */
const PATIENCE = 300

/** Fetches the picture that each of these blocks begins with, so that they can take the place of others whole. */
export function fetchFirstPictures(entries: PageBlock[]) {
  const pictures = entries.flatMap(({ data }) => {
    const { imageUrls, swiperList } = (data ?? {}) as Pictured
    const url: unknown = Array.isArray(imageUrls) ? imageUrls[0] : swiperList?.[0]?.imageUrl
    return typeof url === 'string' ? preloadPicture(formatImg750(url)) : []
  })
  return Promise.race([Promise.all(pictures), new Promise((late) => setTimeout(late, PATIENCE))])
}
