import { computed, reactive, ref, watch } from 'vue'
import { on } from '#framework/events'
import { root } from '#framework/root'
import { after } from '#framework/timers'
import { personNote } from '#platform/person-note'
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
  const asking = reactive(new Set<CardName>())
  on('cardAsks', (card) => asking.add(card))

  // The cards ask as soon as it is known who is signed in. Their code comes before that only where somebody was the last time.
  const isKnown = () => !!root.RootData?.Individual
  const isExpected = personNote.namesSomebody()
  const hadHeadStart = ref(false)
  watch(isKnown, (known, _, onCleanup) => known && onCleanup(after(headStart, () => (hadHeadStart.value = true))), { immediate: true })

  /** How many show; the last of them may still be a sketch. */
  const shown = computed(() => cards.findIndex((card) => readyEvents[card].some((event) => awaited.has(event))) + 1 || cards.length)
  const hasStarted = (card: CardName) => (isExpected || isKnown()) && (!heavier.includes(card) || hadHeadStart.value || shown.value > 1)

  // A card has its time to ask, and then its time for the answer.
  for (const card of cards) {
    const passOver = () => readyEvents[card].forEach((event) => awaited.delete(event))
    watch(
      [() => isKnown() && hasStarted(card), () => asking.has(card)],
      ([mayAsk], _, onCleanup) => mayAsk && onCleanup(after(patience, passOver)),
      { immediate: true },
    )
  }
  return { cards, shown, hasStarted }
}
