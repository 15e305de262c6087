/*
 * Serves the staff's side of help: a list of contents, their editor with a preview, and the
 * placing of contents on panels. An audience belongs to a placement and not to the content, so
 * saving a content writes its audience to the placements it has, and a new placement copies one
 * from a sibling. The map of removed placements bridges the time in which a content has no
 * placement at all.
 */
import type { RowWrite } from '#contract/Crud'
import type { HelpContentRecord, HelpPlacement } from '#contract/Help'
import { copyAudience, saveAudience } from '../data/audiences'
import { helpContents, helpPanels, helpPlacements, placementsOf, placementsOn } from '../help/index'
import { ok, refuse, type Answers } from '../server/answers'
import { individual, isStaff } from '../server/who'
import { remembered } from '../server/state'
import { shareOfMenu } from '../shares/menuShares'
import { filler, HelpContentVariables } from '../shares/variables'
import { noAccess, table } from '../tables/table'
import { editor } from '../workstation/editor'

shareOfMenu('HelpContent', (call) => (isStaff(call) ? { HelpContentVariables } : {}))

function contentComplaint({ Question, Answer, Presentation }: HelpContentRecord) {
  if (!Question && !Answer && !Presentation) return 'Please write a question with its answer, or a slide.'
  // The negations turn each text into filled or empty before comparing. A slide with a question
  // and no answer gives false !== true and is refused; a slide with both or neither passes.
  if (Presentation && !Question !== !Answer) return 'Beside a slide, question and answer must both be filled or both be empty.'
}

function placementComplaint({ HelpPlacementID, HelpContentID, HelpPanelID }: HelpPlacement) {
  if (!/^[\w-]+$/.test(HelpPanelID)) return 'A panel ID is made of letters, digits and hyphens.'
  // The placement being written is left out, or editing its rank would collide with itself.
  const others = placementsOf(HelpContentID).filter((each) => each.HelpPlacementID !== HelpPlacementID)
  if (others.some((each) => each.HelpPanelID === HelpPanelID)) return 'The content is on this panel already.'
}

/** The placement that each content lost last. */
const removed = remembered(() => new Map<number, number>())

/**
 * Runs after a placement is written. A deletion just notes the ID, replacing an earlier one for
 * the same content; other writes complete the row and its panel.
 */
function settle(placement: HelpPlacement, action: RowWrite<HelpPlacement>['action']) {
  const { HelpPlacementID, HelpContentID, HelpPanelID } = placement
  if (action === 'delete') return void removed.current.set(HelpContentID, HelpPlacementID)
  // Only a missing rank is filled in, so an explicit 0 stays. After a last placement with rank 30
  // the new one gets 40, and where no rank is found it gets 10.
  placement.Rank ??= (placementsOn(HelpPanelID).at(-1)?.Rank ?? 0) + 10
  // A panel comes into being with the first placement that names it.
  if (!helpPanels.current.some((each) => each.HelpPanelID === HelpPanelID)) helpPanels.current.push({ HelpPanelID, Title: 'Help' })
  // Without the audience that the content has, or had while it was placed, everybody would read it there.
  const other = placementsOf(HelpContentID).find((each) => each !== placement)?.HelpPlacementID ?? removed.current.get(HelpContentID)
  // Only a new placement copies. Copying on an edit would replace the audience that the placement
  // already has.
  if (action === 'create' && other) copyAudience('HelpPlacement', other, HelpPlacementID)
}

export const answers: Answers = {
  ...table('CRUD\\HelpContents', {
    columns: { HelpContentID: 'key', Heading: 'text', Panels: 'text', Tags: 'text' },
    mayRead: isStaff,
    // The heading is the first filled text of question, slide and answer. Runs of tags and white
    // space shrink to one space, so "<b>Where</b> is it?" is listed as "Where is it?".
    rows: () =>
      helpContents.current.map(({ HelpContentID, Question, Answer, Presentation, SearchTags }) => ({
        HelpContentID,
        Heading: (Question || Presentation || Answer || '').replace(/(<[^>]*>|\s)+/g, ' ').trim(),
        Panels: placementsOf(HelpContentID)
          .map((each) => each.HelpPanelID)
          .join(', '),
        Tags: SearchTags.join(', '),
      })),
  }),

  ...editor('HelpContent', {
    stored: helpContents,
    fields: ['Question', 'Answer', 'Presentation', 'SearchTags'],
    blank: () => ({ Question: '', Answer: '', Presentation: '', SearchTags: [] }),
    complaint: contentComplaint,
    // Every placement gets the same audience, which is what lets a later one copy from whichever
    // sibling is found first.
    afterSave({ HelpContentID }, { CyberFilters }) {
      for (const { HelpPlacementID } of placementsOf(HelpContentID)) saveAudience('HelpPlacement', HelpPlacementID, CyberFilters)
    },
    view: (stored) => ({ ...stored, HelpPlacements: placementsOf(stored.HelpContentID) }),
  }),

  'Workstation\\PreviewHelpContent'({ Question, Answer, Presentation }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    // Variables are filled for the person acted as, so staff see the text as that member would.
    const fill = filler(individual(call))
    return ok({ question: fill(Question), answer: fill(Answer), presentation: fill(Presentation) })
  },

  ...table('CRUD\\HelpPlacements', {
    stored: helpPlacements,
    columns: { HelpPlacementID: 'key', HelpPanelID: 'text', Rank: 'number' },
    parent: { key: 'HelpContentID', allows: (id) => !!helpContents.find(id) },
    required: ['HelpPanelID'],
    mayRead: isStaff,
    mayWrite: isStaff,
    complaint: placementComplaint,
    afterWrite: (placement, _, action) => settle(placement, action),
  }),
}
