import type { HelpContent } from '#contract/Help'
import { groupsWithPage } from '../accounts/entrances'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { brandOf, organizationOf } from '../data/organizations'
import { helpContents, helpPanels, type StoredHelpContent } from '../help/index'
import { escapeHtml } from '../tools/escapeHtml'
import { individual } from '../server/who'

/** The panels of the pages that open without a sign-in. */
const isPublic = (panelID: string) => panelID.endsWith('-public') || panelID === 'comm-prefs'

export const answers: Answers = {
  'Help\\ShowHelp': ({ panelIDs, extraDictionary, employerID, featureSetID }, call) => {
    const ids = panelIDs.split(',').map((id) => id.trim())
    const isOfPage = (id: string) =>
      id === 'userfaq' && groupsWithPage().some((each) => each.EmployerID === employerID && each.FeatureSetID === featureSetID)
    if (!individual(call) && !ids.every((id) => isPublic(id) || isOfPage(id))) return refuse('Please sign in.')
    const fill = filler(call, { ...extraDictionary }, employerID)
    const asked = ids.map((id) => helpPanels.current.find((panel) => panel.HelpPanelID === id))
    const items = asked.flatMap((panel) =>
      helpContents.current
        .filter((content) => panel && content.panels.includes(panel.HelpPanelID))
        .map((content) => ({
          HelpPanel: { ...panel!, Title: fill(panel!.Title) },
          HelpContent: filled(content, fill),
          HelpContentID: content.HelpContentID,
        })),
    )
    return ok(items, { IsAuthenticated: true })
  },

  'Help\\SearchHelp': ({ searchText }, call) => {
    const words = searchText.split(/\s+/).filter(Boolean)
    const textOf = ({ Question, Answer, SearchTags }: StoredHelpContent) =>
      `${Question} ${Answer} ${SearchTags.join(' ')}`.replace(/<[^>]*>/g, ' ').toLowerCase()
    const found = helpContents.current.filter((content) => content.Question && words.every((word) => textOf(content).includes(word)))
    const fill = filler(call)
    return ok(words.length ? found.map((content) => filled(content, fill)) : [])
  },
}

type Fill = (text?: string) => string

const filled = ({ HelpContentID, Question, Answer, Presentation }: HelpContent, fill: Fill): HelpContent => ({
  HelpContentID,
  Question: fill(Question),
  Answer: fill(Answer),
  Presentation: fill(Presentation),
})

/** Puts the reader's own values, and those that the screen sends, in the place of a text's variables. */
function filler(call: Call, extra: Record<string, unknown> = {}, employerID?: number): Fill {
  const person = individual(call)
  const organization = employerID ?? person?.EmployerID
  const records: Record<string, unknown> = {
    ...extra,
    Individual: person,
    Organization: organizationOf(organization),
    Branding: brandOf(organization),
  }
  const read = (path: string) =>
    path.split('.').reduce<unknown>((record, name) => (record as Record<string, unknown> | undefined)?.[name], records)
  return (text = '') => text.replace(/\[\[([\w.]+)\]\]/g, (_, path: string) => escapeHtml(String(read(path) ?? '')))
}
