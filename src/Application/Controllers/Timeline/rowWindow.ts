import { useVirtualizer, type Range } from '@tanstack/vue-virtual'
import { computed, onMounted, ref, type Directive } from 'vue'
import { glide } from './glide'

const block = 21

/**
 * Whole blocks of rows, and more of them than are in sight: the page changes only now and then, and is ahead of a fast
 * finger. At rest on the first rows there is less to draw, so that the list opens sooner.
 */
function rowsAround({ startIndex, endIndex, count }: Pick<Range, 'startIndex' | 'endIndex' | 'count'>) {
  const beyond = startIndex ? 2 : 1
  const first = Math.max(0, (Math.floor(startIndex / block) - beyond) * block)
  const end = Math.min(count, (Math.floor(endIndex / block) + 1 + beyond) * block)
  return Array.from({ length: Math.max(0, end - first) }, (_, index) => first + index)
}

/** Draws only the rows of a long list that are near what `area` shows. `keys` names the rows in their order. */
export function useRowWindow(area: () => HTMLElement | null, list: () => HTMLElement | null, keys: () => number[]) {
  /** What stands above the list in the same scroll area. */
  const above = ref(0)
  let drawn: number[] = []

  const virtualizer = useVirtualizer<HTMLElement, HTMLElement>(
    computed(() => {
      const ids = keys()
      return {
        count: ids.length,
        getScrollElement: area,
        getItemKey: (index: number) => ids[index]!,
        estimateSize: () => 75,
        // Within the observer's own turn the browser would complain of a loop.
        useAnimationFrameWithResizeObserver: true,
        scrollMargin: above.value,
        rangeExtractor(range: Range) {
          const next = rowsAround(range)
          // The same list as before tells that nothing has to be drawn.
          if (next.length !== drawn.length || next[0] !== drawn[0]) drawn = next
          return drawn
        },
      }
    }),
  )

  onMounted(() => {
    const measure = () => {
      const [element, scrolled] = [list(), area()]
      if (element && scrolled)
        above.value = Math.round(element.getBoundingClientRect().top - scrolled.getBoundingClientRect().top + scrolled.scrollTop)
    }
    new ResizeObserver(() => requestAnimationFrame(measure)).observe(list()!.parentElement!)
  })

  /** For each drawn row: its height counts as soon as it has one. */
  const vMeasured: Directive<HTMLElement> = {
    mounted: (row) => virtualizer.value.measureElement(row),
    unmounted: () => virtualizer.value.measureElement(null),
  }

  return {
    rows: computed(() => virtualizer.value.getVirtualItems()),
    height: computed(() => virtualizer.value.getTotalSize()),
    above,
    isScrolled: computed(() => (virtualizer.value.scrollOffset ?? 0) > 100),
    vMeasured,

    /** Scrolls until the row stands `below` pixels under the upper edge; with the first one all that is above it shows too. */
    scrollToIndex(index: number, below: number) {
      if (!index) return glide(area(), () => 0)
      const top = () =>
        index < keys().length
          ? virtualizer.value.getOffsetForIndex(index, 'start')![0] - below
          : virtualizer.value.getTotalSize() + above.value
      return glide(area(), () => Math.max(0, top()))
    },
    scrollTop: () => void glide(area(), () => 0),
  }
}
