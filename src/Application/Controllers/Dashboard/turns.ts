import { computed, reactive, ref, watch } from 'vue'
import { on } from '#framework/events'
import { root } from '#framework/root'
import { after } from '#framework/timers'
import { cardsOfBuild, readyEvents, type CardName } from './cards'

const patience = 3000
/** These bring much code, and start once the first card has answered or had its head start. */
const heavier: CardName[] = ['earnings-card', 'requirements-card']
const headStart = 500

/** On the phone a card shows once those above it have answered, so that nothing moves away under a finger; but nobody waits long. */
export function useCardTurns() {
  const cards = cardsOfBuild()
  const awaited = reactive(new Set(cards.flatMap((card) => readyEvents[card])))
  for (const event of awaited) on(event, () => awaited.delete(event))
  const hadHeadStart = ref(false)
  // The cards ask as soon as it is known who is signed in.
  watch(
    () => !!root.RootData?.Individual,
    (asks, _, onCleanup) => {
      if (!asks) return
      onCleanup(after(headStart, () => (hadHeadStart.value = true)))
      onCleanup(after(patience, () => awaited.clear()))
    },
    { immediate: true },
  )

  /** How many show; the last of them may still be a sketch. */
  const shown = computed(() => cards.findIndex((card) => readyEvents[card].some((event) => awaited.has(event))) + 1 || cards.length)
  const hasStarted = (card: CardName) => !heavier.includes(card) || hadHeadStart.value || shown.value > 1
  return { cards, shown, hasStarted }
}
