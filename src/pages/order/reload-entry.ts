import type { PagedList } from '@/composables/paged-list'

/** Replaces the entry that has this id, wherever it stands by the time of the response. Without a record it goes. */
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
