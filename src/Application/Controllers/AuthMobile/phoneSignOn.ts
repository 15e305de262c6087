import type { AuthPayload } from '#contract/Auth'
import { utility } from '#app/Utility'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { inAppBrowser } from '#platform/in-app-browser'
import { settings } from '#settings'
import type { Box } from '../Auth/box'
import { handlerPath, type Ways } from '../Auth/ways'

/** A message is looked at later than a page, so that the page counts when one sign-on sends both. */
const pageWait = 50
const messageWait = 2000
let lateMessage: ReturnType<typeof setTimeout> | undefined

interface Message {
  firsttime?: unknown
}

/**
 * The identity provider's pages run in a browser over the app until the server's handler says how the sign-on ended,
 * by the address of a page or by a message. The first word counts; who came in is for the server to say.
 */
export function signOnByPhone(box: Box, identified: AuthPayload, routeIn: Ways['routeIn']) {
  const { values } = box
  const api = root.APIServerDomain ?? settings.apiOrigin
  const address = api + handlerPath('mobileapp', values.authSource, { ...identified, typed: values.authbox.emailorid })
  const hosts = [settings.webAppHost, values.authSource.OriginDomain]
  const isHandler = (page: string) => {
    const { origin, protocol, host } = new URL(page)
    return origin === new URL(api).origin || (protocol === 'https:' && hosts.includes(host))
  }
  const take = (page: string, message?: Message) => {
    if (!values.processMobileHasStarted && isHandler(page)) processMobile(box, routeIn, page, message)
  }

  clearTimeout(lateMessage)
  values.processMobileHasStarted = false
  Object.assign(values.authbox, { emailorid: '', email: '', uniqueid: '' })
  inAppBrowser.open(address, {
    onPage: (page) => void setTimeout(() => take(page), pageWait),
    onMessage: (message, page) => void (lateMessage = setTimeout(() => take(page, message ?? {}), messageWait)),
    onError: (error) => utility.Error(error),
  })
}

/** Ends the sign-on if the page or the message says so; any other page is one on the way. */
function processMobile(box: Box, routeIn: Ways['routeIn'], page: string, message?: Message) {
  const { values } = box
  const parameter = (name: string) => utility.GetParameterByName(name, page)
  const completed = !!message || page.includes('action=complete')
  if (!completed && !page.includes('action=mobilefailure')) return
  values.processMobileHasStarted = true
  inAppBrowser.close()
  if (completed) void comeIn(box, routeIn, String(message ? message.firsttime : parameter('firsttime')) === '1')
  else values.errorMsg = parameter('msg')
}

const comeIn = (box: Box, routeIn: Ways['routeIn'], firsttime: boolean) =>
  box.submit(async () => {
    const { values } = box
    const reply = await service('UnifyAPI').Request('Auth\\AuthGetIndividualWithStatus')
    if (!reply?.success || !reply.payload) return box.showFailure(reply)
    // The reply names no source, but the missing details depend on it.
    box.setExtraScopes({ ...reply.payload, AuthSource: values.authSource })
    const { FirstName, LastName, Email } = values.individual ?? {}
    if (!FirstName || !LastName || !Email) {
      values.authstep = 'signup'
      return
    }
    routeIn(box, firsttime)
    return 'leaving'
  })
