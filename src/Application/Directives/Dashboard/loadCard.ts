import { nextTick } from 'vue'
import type { EndpointName, ParamsOf, PayloadOf } from '#contract/endpoints'
import type { CardName, ReadyEvent, ReadyEventOf } from '#app/Controllers/Dashboard/cards'
import { onContext } from '#app/Services/Menu/onContext'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import type { Fact } from '#app/Services/MobileUnifyAPI/staleAfter'
import { broadcast, on } from '#framework/events'
import { useInView, useReturn } from '#framework/lifetime'
import { service } from '#framework/modules'
import { root } from '#framework/root'

interface Asking<Name extends EndpointName> {
  /** Worked out at each load: the console's cards live for days. */
  params?: () => ParamsOf<Name>
  cacheSeconds?: number
  /** Whether the member has the feature; without it nothing is asked, and nothing shown. */
  when?: () => unknown
  /** Without a payload it shows nothing: what there was belongs to somebody else. */
  show: (payload?: PayloadOf<Name>) => void
  /** A refusal leaves the card as it is, without a word. */
  quiet?: boolean
}

interface CardLoad {
  /** Whether it went well. */
  run(isLatest: () => boolean, tells: () => boolean): Promise<boolean>
  clear(): void
}

interface CardOptions {
  mask?: boolean
  /** Nobody waits for its data. */
  readyAtOnce?: boolean
  /** What makes it load again. */
  changedBy?: Fact[]
  onLoad?: () => void
}

/** One of a card's loads. */
export const asking = <Name extends EndpointName>(
  endpoint: Name,
  { params, cacheSeconds, when = () => true, show, quiet }: Asking<Name>,
): CardLoad => ({
  clear: () => show(),
  async run(isLatest, tells) {
    if (!when()) {
      show()
      return true
    }
    const reply = await requestAside(endpoint, params?.() ?? ({} as ParamsOf<Name>), {
      cacheSeconds,
      isWanted: tells,
    })
    if (!reply || !isLatest()) return false
    if (reply.success && reply.payload) show(reply.payload)
    else if (!quiet && tells()) service('UI').ShowAlert(reply.message)
    return reply.success
  },
})

/**
 * How every card of the dashboard lives: it loads with the signed-in context and at each return, when what it shows has
 * changed, and after a failure when the connection is back. It masks itself alone, and each load sends its ready event
 * whatever came of it. `isNew` holds until it has loaded once.
 */
export function loadCard<Card extends CardName>(
  name: Card,
  card: { isNew: boolean },
  loads: Record<ReadyEventOf<Card>, CardLoad>,
  options: CardOptions = {},
) {
  const { mask = true, readyAtOnce, changedBy = ['activitiesChanged'], onLoad } = options
  const parts = Object.entries(loads) as [ReadyEvent, CardLoad][]
  const isInView = useInView()
  const isReturning = useReturn()
  let latest = 0
  let member: number | undefined
  let hasFailed = false
  let area: HTMLElement | null = null

  on('connectionBack', () => hasFailed && load())
  onContext(start)
  for (const fact of changedBy) on(fact, load)
  return load

  function start() {
    const EmployeeID = root.RootData?.Individual?.EmployeeID
    if (member && member !== EmployeeID) {
      card.isNew = true
      for (const [, part] of parts) part.clear()
    }
    member = EmployeeID
    void load()
  }

  async function load() {
    const run = ++latest
    const isLatest = () => run === latest
    const quietly = isReturning() && !card.isNew
    const tells = () => !quietly && isInView()
    hasFailed = false
    if (!quietly) onLoad?.()
    broadcast('cardAsks', name)
    // The first time the card is not drawn yet.
    await nextTick()
    // A kept dashboard may have left the page by the time the mask is to go.
    if (mask) area = document.getElementById(name) ?? area
    if (area && !quietly) service('UI').ShowMask('', area)
    let open = parts.length
    await Promise.all(
      parts.map(async ([ready, part]) => {
        if (readyAtOnce) broadcast(ready)
        try {
          if (!(await part.run(isLatest, tells)) && isLatest()) hasFailed = true
        } finally {
          if (!--open && isLatest()) end()
          if (!readyAtOnce && isLatest()) broadcast(ready)
        }
      }),
    )
  }

  function end() {
    card.isNew = false
    if (area) service('UI').HideMask(area)
  }
}
