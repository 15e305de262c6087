/** The providers' own pages, played by the sandbox. */
import { integrations } from '../data/integrations'
import { organizationOf } from '../data/organizations'
import type { PageAnswer, PageCall } from '../pages/index'
import { layout } from '../pages/layout'
import { escapeHtml } from '../tools/escapeHtml'
import { connect, disconnect, linkByTicket, type Link } from './links'

const pageOf = ({ IntegrationID }: Link) => `/company-settings/integration/${IntegrationID}`

const asking =
  (heading: (provider: string) => string, agree: string) =>
  ({ url, form }: PageCall): PageAnswer => {
    const link = linkByTicket(url.searchParams.get('ticket'))
    const provider = integrations.find(link?.IntegrationID)?.Name
    if (!link || !provider) return undefined
    if (form.has('allow')) connect(link)
    else if (form.has('deny')) link.ConnectionError = `${provider} did not give us access, so nothing was connected.`
    else {
      const body = `<main><h1>${escapeHtml(heading(provider))}</h1>
        <p>Kestrova asks to read the employees of ${escapeHtml(organizationOf(link.EmployerID)!.Organization)}.</p>
        <p><small>The provider's own page, played by the sandbox.</small></p>
        <form method="post"><button name="allow">${agree}</button><button class="second" name="deny">Cancel</button></form></main>`
      return { html: layout(heading(provider), body) }
    }
    return { redirect: `${pageOf(link)}?returned=1` }
  }

export const providerPages = {
  '/sandbox/integrations/authorize': asking((provider) => `Log in to ${provider}`, 'Allow'),
  '/sandbox/integrations/sign-up': asking((provider) => `Your new ${provider} account`, 'Create Account and Allow'),
  '/sandbox/integrations/unsync'({ url }: PageCall): PageAnswer {
    const link = linkByTicket(url.searchParams.get('ticket'))
    if (link) disconnect(link)
    return link && { redirect: pageOf(link) }
  },
}
