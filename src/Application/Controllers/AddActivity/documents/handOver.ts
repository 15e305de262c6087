import { reactive } from 'vue'
import type { DocAnswerGroup } from '#contract/Documents'
import { createDraft, type Draft } from '#app/Services/UIKit/draft'
import { on } from '#framework/events'
import { forTheRun } from '#framework/lifetime'
import type { ChosenDoc } from './capturePhoto'

export interface UploadDoc extends ChosenDoc {
  /** Its position. */
  id: number
}

/** What the steps of one submission share, for as long as it hasn't arrived. It lives in memory alone. */
export interface HandOver {
  uploadDocs: UploadDoc[]
  answerGroups: DocAnswerGroup[]
  /** For its completion. */
  draft: Draft
  /** What the server was asked to complete when no reply came. */
  unanswered?: { employeeDocEnvelopeID: number; contents: unknown[] }
  /** It has been submitted: what is still in it is under way, has failed, or was added meanwhile. */
  wasSubmitted?: boolean
}

/** By activity type, so that none takes another's place. */
const handOvers = forTheRun(() => {
  const handOvers = new Map<string, HandOver>()
  on('contextBegins', () => handOvers.clear())
  return handOvers
})

/** The one of this activity type, or a new one. Somebody who begins anew also goes on with what they have submitted, until it has arrived. */
export function openHandOver(activityTypeID: string, { anew }: { anew: boolean }): HandOver {
  const earlier = handOvers.get(activityTypeID)
  const isWanted = !anew || (earlier?.wasSubmitted && earlier.uploadDocs.length)
  if (earlier && isWanted) return earlier
  return passOn({ uploadDocs: reactive([]), answerGroups: reactive([]), draft: createDraft() }, activityTypeID)
}

/** To the next step, also where the member has signed in again meanwhile. */
export function passOn(handOver: HandOver, activityTypeID: string) {
  handOvers.set(activityTypeID, handOver)
  return handOver
}

export const forgetHandOver = (activityTypeID: string) => handOvers.delete(activityTypeID)

export function setDocs({ uploadDocs }: HandOver, docs: ChosenDoc[]) {
  uploadDocs.splice(0, uploadDocs.length, ...docs.map((doc, id) => ({ ...doc, id })))
}

/** What was added while these were on their way waits for the next submission, with the answers. */
export function dropSent(handOver: HandOver, sent: ChosenDoc['src'][]) {
  setDocs(
    handOver,
    handOver.uploadDocs.filter(({ src }) => !sent.includes(src)),
  )
  if (!handOver.uploadDocs.length) handOver.answerGroups.length = 0
}
