import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { createDraft } from '#app/Services/UIKit/draft'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { every } from '#framework/timers'

const reportEvery = 10_000
/** A player tells its time about four times a second. */
const secondsPerUpdate = 0.25

export type Visit = ReturnType<typeof startVisit>

/** Tells the server how long a member stays with an item; of a video, how long it has played. */
export function startVisit(learnContentItemID: number, isVideo: boolean) {
  const updateViewTime = viewRecord(learnContentItemID)
  let viewStartTime = Date.now()
  /** Set while the app is in the background. */
  let pausedAt: number | undefined
  let videoViewSecs = 0
  let isPlaying = false

  const stops = [
    every(reportEvery, () => (!isVideo || isPlaying) && report()),
    on('appPaused', () => {
      report()
      pausedAt ??= Date.now()
    }),
    on('appResumed', () => {
      if (pausedAt !== undefined) viewStartTime += Date.now() - pausedAt
      pausedAt = undefined
    }),
  ]

  function report() {
    if (pausedAt !== undefined || (isVideo && !videoViewSecs)) return
    void updateViewTime(isVideo ? videoViewSecs : (Date.now() - viewStartTime) / 1000)
  }

  return {
    videoMoved() {
      videoViewSecs += secondsPerUpdate
      isPlaying = true
    },
    videoPaused: () => void (isPlaying = false),
    end() {
      report()
      for (const stop of stops) stop()
    },
  }
}

/** The server's record of one visit. Each report is the total so far, and one without an id would begin another record. */
function viewRecord(learnContentItemID: number) {
  const lasts = noteContext()
  const draft = createDraft()
  let learnContentViewIDLong: string | null = null
  let naming: Promise<void> | undefined

  async function send(viewSecs: number) {
    // A lost report is made good by the next one: no reason to disturb the reader.
    const reply = await requestAside(
      'Learn\\SaveLearnItemViewTime',
      { viewSecs, learnContentViewIDLong, learnContentItemID },
      { draft: learnContentViewIDLong ? undefined : draft },
    )
    if (reply?.success) learnContentViewIDLong ??= reply.payload?.LearnContentViewIDLong ?? null
    // Who has been signed out has something else to save, and would read of it at every report.
    else if (reply && reply.IsAuthenticated !== false) service('UI').ShowAlert(reply.message)
  }

  return async (viewSecs: number) => {
    while (naming) await naming
    if (!lasts()) return
    if (learnContentViewIDLong) await send(viewSecs)
    else naming = send(viewSecs).finally(() => (naming = undefined))
  }
}
