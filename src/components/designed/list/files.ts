import { shallowReactive, type Component } from 'vue'
import type { PageBlock } from '@/api/records/design'
import { blocks, type Block } from '@/components/blocks/blocks'
import { preloadPicture } from '@/platform/preload'
import { picturesOf } from './pictures'

/** Which blocks a page may contain: the designed tabs have fewer types than micro-pages, shops have their own table. */
export type Edition = 'tab' | 'micro' | Record<string, Block>

/** The first screen rarely shows more blocks than this. */
const FIRST_SCREEN = 5

/** The block that renders an entry in this edition, if any does. */
export function blockOf(
  { componentName }: Pick<PageBlock, 'componentName'>,
  edition: Edition,
): Block | undefined {
  const table: Record<string, Block> = typeof edition === 'string' ? blocks : edition
  const block = Object.hasOwn(table, componentName) ? table[componentName] : undefined
  return edition !== 'tab' || block?.onTabs ? block : undefined
}

const fetched = shallowReactive(new Map<Block, Component>())
/** Blocks whose file has failed to load. */
const lost = new Set<Block>()

/** Undefined until its chunk has loaded. */
export const componentOf = (block: Block) => ('component' in block ? block.component : fetched.get(block))

/** Fetches the files that entries need. One that a bad line loses is fetched by the next call. */
export async function fetchBlocks(entries: Pick<PageBlock, 'componentName'>[], edition: Edition) {
  const needed = new Set(entries.map((entry) => blockOf(entry, edition)))
  await Promise.all(
    [...needed].map(async (block) => {
      if (!block || !('file' in block) || fetched.has(block)) return
      const file = await block.file().catch((reason) => {
        if (!lost.has(block)) reportError(reason)
        lost.add(block)
      })
      if (file) fetched.set(block, file.default)
    }),
  )
}

/** The longest that the first blocks wait for the file of one below them. */
const PATIENCE = 1500

/** Fetches the files of the first screen's blocks, so that they come together. */
export async function fetchFirstBlocks(entries: PageBlock[], edition: Edition) {
  const files = fetchBlocks(entries.slice(0, FIRST_SCREEN), edition)
  await fetchBlocks(entries.slice(0, 1), edition)
  await Promise.race([files, new Promise((late) => setTimeout(late, PATIENCE))])
}

/** The longest wait for pictures once the page's record has arrived. */
const TIMEOUT = 300

/** Preloads the first picture of so many blocks, so that a swap shows no empty boxes. */
export function fetchFirstPictures(entries: PageBlock[], blocks = FIRST_SCREEN) {
  const pictures = picturesOf(entries.slice(0, blocks)).map(preloadPicture)
  return Promise.race([Promise.all(pictures), new Promise((late) => setTimeout(late, TIMEOUT))])
}
