import type { StateName } from '#contract/states'
import { navigation, type Params } from '#framework/navigation'
import { root } from '#framework/root'
import { isState, states } from '#framework/states'
import { lifecycle } from '#platform/lifecycle'
import { personNote } from '#platform/person-note'
import { openInBrowser } from '#platform/system-browser'
import { settings } from '#settings'

declare module '#framework/root' {
  interface Root {
    /** Opens what an address of the web app stands for. */
    deepLink?: (opened: { url: string }) => void
    findStateFromDeeplink?: (slug: string) => StateName
  }
}

interface Target {
  state: StateName
  params?: Params
}

const aliases = new Map<string, StateName>([
  ['my-challenges', 'app.challenges'],
  ['add-activity', 'app.addactivity'],
  ['timeline', 'app.timeline'],
  ['history', 'app.timeline'],
])

/** The preferences need no sign-in, and change nothing in the app. The others are pages of the console alone. */
const onWebsite = ['/preferences?', '/eligibility-upload/review/', '/add-activity/review/']

export function installDeepLinks() {
  Object.assign(root, { deepLink, findStateFromDeeplink })
  lifecycle.onUrlOpen(deepLink)
}

export function deepLink({ url }: { url: string }) {
  const host = url.lastIndexOf(settings.webAppHost)
  if (host < 0) return
  const slug = url.slice(host + settings.webAppHost.length)
  if (!slug.startsWith('/')) return
  const parts = slug.slice(1).split('/')
  if (!parts.at(-1)) parts.pop()
  if (!parts.length) return
  const inBrowser = () => openInBrowser(`${root.APIServerDomain}${slug}`)
  if (onWebsite.some((start) => slug.startsWith(start))) return inBrowser()
  // The app's own log-in would give way to the dashboard.
  if (slug.startsWith('/login?reset=') && personNote.namesSomebody()) return inBrowser()
  if (parts[0]!.startsWith('confirm?')) inBrowser()
  const { state, params } = targetOf(parts[0]!, parts[1])
  void navigation.go(state, params, { reload: true })
}

function targetOf(name: string, detail?: string): Target {
  const alias = aliases.get(name)
  if (alias) return { state: alias }
  if (name === 'benefit' || name === 'rewards') {
    const [tab, hash] = detail?.split('#') ?? []
    return { state: 'app.rewards', params: detail ? { tab, hash } : {} }
  }
  if (name === 'learn') return detail ? { state: 'app.learnitem', params: { learnContentID: detail } } : { state: 'app.learn' }

  const [slug = '', query] = name.split('?')
  const pairs = query?.split('&').map((pair) => pair.split('=').slice(0, 2)) ?? []
  return { state: findStateFromDeeplink(slug), params: Object.fromEntries(pairs) as Params }
}

/** The state of that name, or the first one whose address holds the slug, if possible one that needs nothing else, or the dashboard. */
export function findStateFromDeeplink(slug: string): StateName {
  const byName = `app.${slug}`
  if (isState(byName)) return byName
  const byAddress = [...states.values()].filter(({ name, record }) => !record.abstract && `${navigation.href(name)}/`.includes(`/${slug}/`))
  return (byAddress.find(({ pathNames }) => !pathNames.length) ?? byAddress[0])?.name ?? 'app.dashboard'
}
