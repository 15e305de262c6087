import type Sortable from 'sortablejs'
import { computed, nextTick, onBeforeUnmount, onMounted, ref, type Ref } from 'vue'

export interface SortableAttributes<Item> {
  /** Names the list for screen readers. */
  label: string
  nameOf: (item: Item) => string
  /** Lists of one group take each other's entries. */
  group?: string
  /** Entries for which it doesn't hold stay in the model, and are not drawn. */
  shows?: (item: Item) => boolean
}

/** What `sortable-grip` needs of its entry. */
export interface Grip {
  name: string
  canMove: (step: Step) => boolean
  move: (step: Step) => void
}

type Step = -1 | 1

interface List<Item> {
  element: Readonly<Ref<HTMLElement | null>>
  attributes: SortableAttributes<Item>
  shown: Readonly<Ref<Item[]>>
  remove(item: Item): void
  receive(item: Item, index: number): void
}

const mounted = new Set<unknown>()

/** Moves the entries of a list, and between the lists of its group: by dragging, or by one step. */
export function useSortable<Item>(
  element: List<Item>['element'],
  items: Ref<Item[]>,
  attributes: SortableAttributes<Item>,
  onMoved: (item: Item) => void,
) {
  const shown = computed(() => items.value.filter((item) => attributes.shows?.(item) ?? true))
  const announcement = ref('')
  const own: List<Item> = { element, attributes, shown, remove, receive }
  let sortable: Sortable | undefined

  onMounted(async () => {
    mounted.add(own)
    const { default: Sortable } = await import('sortablejs')
    if (mounted.has(own)) sortable = Sortable.create(element.value!, dragging())
  })
  onBeforeUnmount(() => {
    mounted.delete(own)
    sortable?.destroy()
  })
  return { shown, announcement, gripOf }

  function remove(item: Item) {
    items.value = items.value.filter((each) => each !== item)
  }

  /** `index` counts the entries that show. */
  function receive(item: Item, index: number) {
    const others = items.value.filter((each) => each !== item)
    const neighbours = shown.value.filter((each) => each !== item)
    others.splice(index < neighbours.length ? others.indexOf(neighbours[index]!) : others.length, 0, item)
    items.value = others
    announcement.value = `${attributes.nameOf(item)} is now ${index + 1} of ${neighbours.length + 1} in ${attributes.label}.`
    onMoved(item)
  }

  function moveTo(item: Item, list: List<Item>, index: number) {
    if (list !== own) remove(item)
    list.receive(item, index)
  }

  /** The lists that take this one's entries, itself among them, in the order of the page. */
  function connected() {
    const { group } = attributes
    const lists = [...(mounted as Set<List<Item>>)].filter(
      (list) => list === own || (group && list.attributes.group === group && list.element.value?.offsetParent),
    )
    return lists.sort((one, other) =>
      one.element.value!.compareDocumentPosition(other.element.value!) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1,
    )
  }

  /** A step past the list's end leads into the next list. */
  function placeAfter(index: number, step: Step) {
    if (index + step >= 0 && index + step < shown.value.length) return { list: own, index: index + step }
    const lists = connected()
    const list = lists[lists.indexOf(own) + step]
    return list && { list, index: step > 0 ? 0 : list.shown.value.length }
  }

  function gripOf(item: Item, index: number): Grip {
    async function move(step: Step) {
      const place = placeAfter(index, step)
      if (!place) return
      moveTo(item, place.list, place.index)
      await nextTick()
      place.list.element.value?.children[place.index]?.querySelector<HTMLElement>('.sortable-grip')?.focus()
    }
    return { name: attributes.nameOf(item), canMove: (step) => !!placeAfter(index, step), move }
  }

  function dragging(): Sortable.Options {
    let follower: Node | null
    return {
      group: attributes.group,
      handle: '.sortable-grip',
      animation: matchMedia('(prefers-reduced-motion)').matches ? 0 : 150,
      // The browser's own dragging doesn't start from a button everywhere, and drops text into the editors that it passes.
      forceFallback: true,
      fallbackTolerance: 4,
      onStart: ({ item }) => (follower = item.nextSibling),
      onEnd({ item: entry, from, to, oldDraggableIndex, newDraggableIndex }) {
        // Vue moves the elements by the model, and must find them where it left them.
        from.insertBefore(entry, follower)
        const list = connected().find((each) => each.element.value === to)
        if (list && (to !== from || oldDraggableIndex !== newDraggableIndex))
          moveTo(shown.value[oldDraggableIndex!]!, list, newDraggableIndex!)
      },
    }
  }
}
