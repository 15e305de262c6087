/*
 * Gathers the panels of the files beside it into one object and derives three tables from it:
 * panels, contents, and the placements that tie a content to its panel. The files are loaded with
 * a top-level `await`, so whoever imports this module gets the tables only after the object is
 * filled. Contents and placements meet because both compute the ID from the same panel name and
 * place. The lookups at the end read the current placements, where a missing rank counts as 0.
 */
import { readdirSync } from 'node:fs'
import type { HelpContentRecord, HelpPanel, HelpPlacement } from '#contract/Help'
import { remembered } from '../server/state'
import { records } from '../tables/records'
import { opaqueID } from '../tools/ids'
import { joinOnce } from '../tools/joinOnce'
import type { Help } from './sample'

/** Each file of this folder may export the `help` of its feature. */
const samples: Help = {}

// Sorting makes the order independent of the file system. Placement IDs are numbered in this
// order, so a new file shifts those of the files after it.
for (const file of readdirSync(import.meta.dirname).sort()) {
  // Only plain names pass: `members.ts` does, `members.test.ts` and `my-help.ts` do not. Importing
  // `index.ts` here would wait for a module that is itself waiting, and neither would ever finish.
  if (!/^\w+\.ts$/.test(file) || file === 'index.ts') continue
  // `help` is optional because `sample.ts` matches the pattern too, as would any helper file.
  // Awaiting the files one by one keeps the sorted order, and the result is not used because
  // `samples` is filled in place.
  joinOnce(samples, ((await import(/* @vite-ignore */ `./${file}`)) as { help?: Help }).help, `help/${file}`)
}

/**
 * A panel with neither questions nor slides is still listed here, though it yields no contents and
 * no placements.
 */
export const helpPanels = remembered((): HelpPanel[] =>
  Object.entries(samples).map(([HelpPanelID, { title }]) => ({ HelpPanelID, Title: title })),
)

/** Made from the panel's name, so that it stays whatever other panels come. */
const contentID = (panel: string, place: number) => parseInt(opaqueID(panel, place).slice(0, 7), 16)

/**
 * Questions and slides are numbered together, questions first: after two questions, the first
 * slide has place 2. Putting an item before others therefore changes their IDs. Fields that do not
 * apply hold an empty string.
 */
export const helpContents = records('HelpContentID', (): HelpContentRecord[] =>
  Object.entries(samples).flatMap(([panel, { questions = [], slides = [] }]) =>
    [
      ...questions.map(([Question, Answer]) => ({ Question, Answer, Presentation: '' })),
      ...slides.map((Presentation) => ({ Question: '', Answer: '', Presentation })),
    ].map((content, place) => ({ HelpContentID: contentID(panel, place), ...content, SearchTags: [panel] })),
  ),
)

/**
 * The order of questions before slides must match that in `helpContents`, or the IDs would point
 * at the wrong content. Ranks start anew at 10 in each panel, while placement IDs run on: after a
 * first panel with two items, the next one begins with rank 10 and placement ID 3.
 */
export const helpPlacements = records('HelpPlacementID', (): HelpPlacement[] =>
  Object.entries(samples)
    .flatMap(([HelpPanelID, { questions = [], slides = [] }]) =>
      [...questions, ...slides].map((_, place) => ({ HelpContentID: contentID(HelpPanelID, place), HelpPanelID, Rank: (place + 1) * 10 })),
    )
    .map((placement, index) => ({ HelpPlacementID: index + 1, ...placement })),
)

/**
 * Searches the placements as they are at the time of the call, and gives an empty array for an ID
 * that has none.
 */
export const placementsOf = (HelpContentID: number) => helpPlacements.current.filter((each) => each.HelpContentID === HelpContentID)

/** By rank. */
export const placementsOn = (HelpPanelID: string) =>
  helpPlacements.current.filter((each) => each.HelpPanelID === HelpPanelID).sort((one, other) => (one.Rank ?? 0) - (other.Rank ?? 0))
