import type { Simulator } from '#contract/simulator'
import { button, element, section } from './controls'

interface Push {
  title: string
  body: string
  data: Record<string, unknown>
}

/** The pushes of whoever is signed in on this phone. It asks for them while the panel is open. */
export function pushesSection({ answers, send }: Simulator) {
  const list = element('div', { className: 'pushes' })
  let shown = ''

  async function look() {
    if (!list.offsetParent) return
    const body = new URLSearchParams({ handle: localStorage.getItem('cookies') ?? '', ts: String(Date.now() / 1000) })
    const arrived = answers.notifications === false ? '[]' : await (await fetch('/sandbox/pushes', { method: 'POST', body })).text()
    if (arrived === shown) return
    shown = arrived
    const entries = (JSON.parse(arrived) as Push[]).map((notification) =>
      button(`${notification.title}: ${notification.body}`, () => send('pushTap', { actionId: 'tap', notification })),
    )
    list.replaceChildren(...(entries.length ? entries : ['No notifications.']))
  }

  // Without a connection nothing new arrives.
  setInterval(() => look().catch(() => {}), 1000)
  return section('Notifications', list)
}
