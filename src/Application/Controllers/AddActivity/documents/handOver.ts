import { reactive } from 'vue'
import type { DocAnswerGroup } from '#contract/Documents'
import { service } from '#framework/modules'
import type { ChosenDoc } from './capturePhoto'

export interface UploadDoc extends ChosenDoc {
  /** Its position. */
  id: number
}

/** What the steps of one submission share. It lives in memory alone, and goes with the memory cache at log-out. */
export interface HandOver {
  uploadDocs: UploadDoc[]
  answerGroups: DocAnswerGroup[]
}

export const beginHandOver = (activityTypeID: string) => passOn({ uploadDocs: reactive([]), answerGroups: reactive([]) }, activityTypeID)

/** Each step does so anew: a check-in that ends meanwhile empties the whole cache. */
export function passOn(handOver: HandOver, activityTypeID: string) {
  for (const [name, value] of Object.entries({ ...handOver, uploadActivityTypeID: activityTypeID })) service('MiniCache').Set(name, value)
  return handOver
}

/** What earlier steps have left for this activity type. */
export function findHandOver(activityTypeID: string): HandOver | undefined {
  const cache = service('MiniCache')
  const handOver = { uploadDocs: cache.Get('uploadDocs'), answerGroups: cache.Get('answerGroups') } as HandOver
  return cache.Get('uploadActivityTypeID') === activityTypeID && handOver.uploadDocs ? handOver : undefined
}

export const forgetHandOver = () => service('MiniCache').Remove('uploadDocs')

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
