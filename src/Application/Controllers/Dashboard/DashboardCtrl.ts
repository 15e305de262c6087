import { onActivated, onBeforeUnmount, onDeactivated, onErrorCaptured, onMounted, shallowReactive, shallowRef, watch } from 'vue'
import { broadcast, on } from '#framework/events'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { cardsOfBuild, readyEvents, type ReadyEvent } from './cards'
import { placeCards } from './placement'

/**
 * The console's dashboard: masked until every card has loaded, then with the cards in columns. Each card lives in an
 * element of its own, which moves from column to column as it is; drawn anew, the card would load again.
 */
export default function DashboardCtrl() {
  const cards = cardsOfBuild()
  const homes: Record<string, HTMLElement> = Object.fromEntries(cards.map((card) => [card, document.createElement('div')]))
  const awaited = new Set<ReadyEvent>(cards.flatMap((card) => readyEvents[card]))
  const screen = shallowReactive({ cards, homes, placed: false })
  let columns: HTMLElement[] = []
  let placedIn = 0

  for (const event of awaited) {
    on(event, () => {
      awaited.delete(event)
      placeSoon()
    })
  }
  // Nobody waits for a card that can't be drawn.
  onErrorCaptured(() => {
    awaited.clear()
    placeSoon()
  })
  onMounted(() => {
    columns = [1, 2, 3].map((number) => document.getElementById(`dash-col-${number}`)!)
    columns[0]!.append(...Object.values(homes))
    new ResizeObserver(() => columnsInRow() !== placedIn && placeSoon()).observe(columns[0]!.parentElement!)
  })
  maskWhile(() => !!root.RootData?.Individual && !screen.placed)
  return screen

  function placeSoon() {
    if (!awaited.size) setTimeout(place)
  }

  /** None while the page is hidden. */
  function columnsInRow() {
    return columns.filter((column) => column.offsetWidth && column.offsetTop === columns[0]!.offsetTop).length
  }

  function place() {
    placedIn = columnsInRow()
    if (!placedIn) return
    // What stands in a lower row stays empty: on a small screen the cards keep their order.
    const places = placeCards(
      cards.map((card) => homes[card]!.offsetHeight),
      placedIn,
    )
    for (const [index, column] of columns.entries()) {
      const own = cards.filter((_, card) => places[card] === index).map((card) => homes[card]!)
      const isSame = own.length === column.childElementCount && own.every((home, place) => home === column.children[place])
      if (!isSame) column.replaceChildren(...own)
    }
    screen.placed = true
    broadcast('dashboard-cols-sorted')
  }
}

/**
 * Masks the page while the condition holds and the screen shows, also when a card's call fails meanwhile; a mask left
 * behind would lock every other screen.
 */
function maskWhile(condition: () => boolean) {
  const isVisible = shallowRef(true)
  let unmask = () => {}
  onActivated(() => (isVisible.value = true))
  onDeactivated(() => (isVisible.value = false))
  onBeforeUnmount(() => (isVisible.value = false))
  watch(
    () => isVisible.value && condition(),
    (masks) => {
      if (masks) void service('UI').masked(() => new Promise<void>((resolve) => (unmask = resolve)))
      else unmask()
    },
    { immediate: true, flush: 'sync' },
  )
}
