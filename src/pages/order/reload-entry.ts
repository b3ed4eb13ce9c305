import type { PagedList } from '@/composables/paged-list'

/** Replaces the entry that has this id, at whatever index it has by then. An empty response removes it. */
export async function reloadEntry<Entry extends { id: unknown }>(
  list: PagedList<Entry>,
  entry: Entry,
  response: Promise<Entry | null | undefined>,
) {
  const record = await response
  if (record)
    list.entries = list.entries.map((other) => (String(other.id) === String(entry.id) ? record : other))
  else list.remove(entry)
}
