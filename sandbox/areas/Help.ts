/*
 * Shows the help of a page's panels and searches all help by words. Placements connect contents to
 * panels and decide who may see them, so both requests choose by placement before they fill in the
 * variables for the reader. Without a sign-in, just the public panels and the questions of an
 * existing group's page can be opened.
 */
import type { HelpContent, HelpContentRecord, HelpPlacement } from '#contract/Help'
import { groupsWithPage } from '../accounts/entrances'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { audienceOf, isFor } from '../data/audiences'
import { helpContents, helpPanels, placementsOf, placementsOn } from '../help/index'
import { filler, type Fill } from '../shares/variables'
import { individual, isStaff } from '../server/who'

/** The panels of the pages that open without a sign-in. */
const isPublic = (panelID: string) => panelID.endsWith('-public') || panelID === 'comm-prefs'

/**
 * A signed-out reader can't belong to an audience, so they see a placement only if it has none.
 */
function shows({ HelpPlacementID }: HelpPlacement, call: Call) {
  const reader = individual(call)
  return reader ? isFor(reader, 'HelpPlacement', HelpPlacementID) : !audienceOf('HelpPlacement', HelpPlacementID).size
}

/** Members who search don't find the notes for staff. */
const isSearched = ({ HelpPanelID }: HelpPlacement, call: Call) => isStaff(call) || !HelpPanelID.endsWith('-internal')

export const answers: Answers = {
  'Help\\ShowHelp': ({ panelIDs, extraDictionary, employerID, featureSetID }, call) => {
    const ids = panelIDs.split(',').map((id) => id.trim())
    // The questions of a group's page are open too, but only if the employer and the group belong
    // together and the group has such a page.
    const isOfPage = (id: string) =>
      id === 'userfaq' && groupsWithPage().some((each) => each.EmployerID === employerID && each.FeatureSetID === featureSetID)
    // Every panel asked for must be open; otherwise the whole request is refused, not just the
    // closed panel.
    if (!individual(call) && !ids.every((id) => isPublic(id) || isOfPage(id))) return refuse('Please sign in.')
    const fill = filler(individual(call), { extra: extraDictionary, employerID })
    // Content placed on several panels is shown once, on the first panel in the order asked for.
    // Hidden placements have to go before the duplicates do, or a hidden first one would suppress
    // a later one the reader may see.
    const items = ids
      .flatMap(placementsOn)
      .filter((placement) => shows(placement, call))
      .filter(({ HelpContentID }, place, all) => all.findIndex((each) => each.HelpContentID === HelpContentID) === place)
      .map(({ HelpPanelID, HelpContentID }) => ({
        HelpPanel: { HelpPanelID, Title: fill(helpPanels.current.find((panel) => panel.HelpPanelID === HelpPanelID)!.Title) },
        HelpContent: filled(helpContents.find(HelpContentID)!, fill),
        HelpContentID,
      }))
    return ok(items, { IsAuthenticated: true })
  },

  'Help\\SearchHelp': ({ searchText }, call) => {
    const words = searchText.split(/\s+/).filter(Boolean)
    // Tags become spaces, so that markup can't match a search and words on either side of a tag
    // don't run together.
    const textOf = ({ Question, Answer, SearchTags }: HelpContentRecord) =>
      `${Question} ${Answer} ${SearchTags.join(' ')}`.replace(/<[^>]*>/g, ' ').toLowerCase()
    // Every word must occur, in any order and also as part of a longer word. One and the same
    // placement must be both searchable and visible to the reader.
    const found = helpContents.current
      .filter((content) => content.Question && words.every((word) => textOf(content).includes(word)))
      .filter(({ HelpContentID }) => placementsOf(HelpContentID).some((placement) => isSearched(placement, call) && shows(placement, call)))
    const fill = filler(individual(call))
    // `every` is true for an empty list, so a blank search would otherwise return all the help the
    // reader may see.
    return ok(words.length ? found.map((content) => filled(content, fill)) : [])
  },
}

/**
 * Builds a new object, so the stored text keeps its variables for the next reader and the search
 * tags aren't sent along.
 */
const filled = ({ HelpContentID, Question, Answer, Presentation }: HelpContent, fill: Fill): HelpContent => ({
  HelpContentID,
  Question: fill(Question),
  Answer: fill(Answer),
  Presentation: fill(Presentation),
})
