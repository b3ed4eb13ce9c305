import type { FunctionalComponent, VNodeChild } from 'vue'

interface Props {
  entry: unknown
  index: number
  /** The list's slot. Forwarded as a slot, it would re-render every entry whenever one comes or goes. */
  content: (props: { entry: never; index: number }) => unknown
}

/** What an entry of a `LongList` shows. It renders again only for another record, or when state that it reads changes. */
export const LongListEntry: FunctionalComponent<Props> = ({ entry, index, content }) =>
  content({ entry: entry as never, index }) as VNodeChild
LongListEntry.props = ['entry', 'index', 'content']
