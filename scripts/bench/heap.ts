import type { Page } from 'playwright-core'

/** In MB. The engine compiles more as functions grow warm, and the browser fills its caches and timing logs: neither is the app's to free. */
export type Heap = Record<'data' | 'code' | 'browser', number>

interface Snapshot {
  snapshot: { meta: { node_fields: string[]; node_types: [string[]] } }
  nodes: number[]
  strings: string[]
}

/** What the app holds outside the engine's heap: long texts, buffers, files and elements. */
const heldOutside = /ExternalStringData|ArrayBufferData|^(Detached )?(<|Text$|File$|Blob$)/

/** By a snapshot, since nothing else counts long texts. */
export async function heapOf(page: Page): Promise<Heap> {
  const devtools = await page.context().newCDPSession(page)
  let text = ''
  devtools.on('HeapProfiler.addHeapSnapshotChunk', ({ chunk }) => (text += chunk))
  await devtools.send('HeapProfiler.takeHeapSnapshot')
  await devtools.detach()

  const { snapshot, nodes, strings } = JSON.parse(text) as Snapshot
  const {
    node_fields: fields,
    node_types: [types],
  } = snapshot.meta
  const heap = { data: 0, code: 0, browser: 0 }
  for (let start = 0; start < nodes.length; start += fields.length) {
    const read = (field: string) => nodes[start + fields.indexOf(field)]!
    const type = types[read('type')]
    const isBrowsers = type === 'native' && !heldOutside.test(strings[read('name')]!)
    heap[type === 'code' ? 'code' : isBrowsers ? 'browser' : 'data'] += read('self_size') / 1e6
  }
  return heap
}
