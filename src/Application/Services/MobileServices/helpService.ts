/*
 * Fetches help by panel ids and shows it in a sheet whose whole state lives on root. LaunchHelp
 * requests the items under a mask, opens the sheet and fills in either slides or questions and
 * answers. installHelp must have put the sheet on root before that, otherwise the content is set
 * but nothing opens. Closing empties both lists again, so old help does not linger.
 */
import { nextTick, reactive } from 'vue'
import { emptyAsNull } from '#app/Directives/HelpIcon/showHelp'
import { isPresentation } from '#app/Directives/HelpIcon/loadHelp'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import type { ExtraDictionary, HelpItem } from '#contract/Help'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { after } from '#framework/timers'

/** The phone's help: one sheet over the screen, which the root level holds. */
export interface HelpService {
  /** Without panel ids it opens the help page. */
  LaunchHelp(panelIDs?: string, extraDictionary?: ExtraDictionary): Promise<void>
}

declare module '#framework/modules' {
  interface Services {
    helpService: HelpService
  }
}

declare module '#framework/root' {
  interface Root {
    modalhelp?: { shown: boolean; show(): Promise<void>; hide(): void }
    modalhelpPanelIDs?: string
    /** HTML */
    modalhelpContentTitle?: string
    /** At most one of the two lists is set. */
    modalhelpContentPresentation?: HelpItem[] | null
    modalhelpContentQA?: HelpItem[] | null
    /** The slide shown, counted from 0. */
    currentSlide?: number
    modalhelpSlideChanged?: () => void
    CloseHelp?: () => void
    toggleGroup?: (group: unknown) => void
    isGroupShown?: (group: unknown) => boolean
    ScrollContentResize?: () => void
  }
}

export const createHelpService = (): HelpService => ({
  async LaunchHelp(panelIDs, extraDictionary) {
    if (!panelIDs) return navigation.go('app.help')
    await service('UI').masked(() => launch(panelIDs, extraDictionary))
  },
})

async function launch(panelIDs: string, extraDictionary?: ExtraDictionary) {
  const params = { panelIDs, extraDictionary: emptyAsNull(extraDictionary) }
  // Taken before the request, so that a failure which arrives after the context has changed, as at
  // a log-out, raises no alert.
  const lasts = noteContext()
  const reply = await requestAside('Help\\ShowHelp', params, { cacheSeconds: 600 })
  // Without items this sets both lists to null, so the sheet cannot open on the content of the
  // help before.
  fill('Loading Help...')
  // The screen below may be a form, which the error screen would empty.
  if (!reply && lasts()) service('UI').ShowAlert('There was a problem loading the help content please try again.')
  if (!reply) return
  if (!reply.success) return service('UI').ShowAlert(`Help could not be shown: ${panelIDs} ${reply.message ?? ''}`)

  root.modalhelpPanelIDs = panelIDs
  // The slide goes back to 0 only once show has resolved, after Vue has rendered the open sheet.
  // Without an installed sheet the whole chain is skipped.
  void root.modalhelp?.show().then(() => (root.currentSlide = 0))
  const items = reply.payload ?? []
  if (items.length) fill(items[0]!.HelpPanel.Title, items)
  else service('UI').ShowAlert(`Help content is missing! ${panelIDs}`)
}

/**
 * The list is judged as a whole: it goes to one of the two fields and the other becomes null.
 * Without items both are null.
 */
function fill(title: string, items?: HelpItem[]) {
  const slides = items && isPresentation(items)
  root.modalhelpContentTitle = title
  root.modalhelpContentPresentation = slides ? items : null
  root.modalhelpContentQA = slides ? null : (items ?? null)
}

/** Puts the sheet and what opens and closes it at the root level. */
export function installHelp() {
  const sheet = reactive({
    shown: false,
    // Resolves after the next render, so a caller that waits finds the sheet's elements in the
    // page.
    show() {
      sheet.shown = true
      return nextTick()
    },
    hide() {
      sheet.shown = false
    },
  })
  root.modalhelp = sheet
  // The service is looked up at each call, not when the sheet is installed.
  root.ShowHelp = (panelIDs, extraDictionary) => void service('helpService').LaunchHelp(panelIDs, extraDictionary)
  root.CloseHelp = () => {
    sheet.hide()
    fill('Help')
  }
  // A new slide starts at its top, not where the last one was scrolled to. The resize hook follows
  // 50 ms later, if one is set by then.
  root.modalhelpSlideChanged = () => {
    document.querySelector('.help-sheet .modal-body')?.scrollTo(0, 0)
    after(50, () => root.ScrollContentResize?.())
  }
}
