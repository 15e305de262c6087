import { on } from '#framework/events'
import { navigation } from '#framework/navigation'

let agreedPath: string | undefined

/**
 * Opens a report form that may send itself: the member has just said so by tapping the notification. For somebody who
 * has signed in since, the form is filled in and waits.
 */
export function openAndReport(path: string, isSameMember: () => boolean) {
  agreedPath = isSameMember() ? path : undefined
  const off = on('pathChange', (now) => {
    if (now === path) return
    agreedPath = undefined
    off()
  })
  void navigation.goToPath(path, { reload: true })
}

/**
 * Whether the report form in view may send itself, asked once. An address that asks for it isn't enough: anybody can
 * write a link.
 */
export function mayReportAtOnce() {
  const may = agreedPath === navigation.current.path
  agreedPath = undefined
  return may
}
