import type { CDPSession } from 'playwright-core'

interface HeapSnapshot {
  snapshot: { meta: { node_fields: string[]; node_types: [string[]] } }
  /** The fields of all objects, one object after another. */
  nodes: number[]
}

/** Compiled code grows for minutes while the engine warms up; native objects include the inspector's own records. */
const NOT_DATA = ['code', 'native']

/** The size of the page's JavaScript data, and how many DOM nodes it keeps alive. */
export async function memoryOf(session: CDPSession) {
  let text = ''
  const append = ({ chunk }: { chunk: string }) => (text += chunk)
  session.on('HeapProfiler.addHeapSnapshotChunk', append)
  await session.send('HeapProfiler.takeHeapSnapshot')
  session.off('HeapProfiler.addHeapSnapshotChunk', append)

  const { snapshot, nodes } = JSON.parse(text) as HeapSnapshot
  const fields = snapshot.meta.node_fields
  const [types] = snapshot.meta.node_types
  const [type, size] = [fields.indexOf('type'), fields.indexOf('self_size')]
  let bytes = 0
  for (let at = 0; at < nodes.length; at += fields.length) {
    if (!NOT_DATA.includes(types[nodes[at + type]])) bytes += nodes[at + size]
  }

  const { metrics } = await session.send('Performance.getMetrics')
  return `${(bytes / 1e6).toFixed(1)} MB, ${metrics.find(({ name }) => name === 'Nodes')!.value} nodes`
}
