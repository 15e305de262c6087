import { utility } from '#app/Utility'
import type { StateName } from '#contract/states'
import type { Params } from '#framework/navigation'

/** These pages begin a new history. */
const standingAlone = ['login', 'logout', 'upgrade', 'inactive', 'error', 'admin']

export const Page = {
  deviceIsInBackground: false,

  /** Opens a page by its name, which may carry the suffix that page files once had. */
  GoTo(route: string, parameters?: Params) {
    const page = route.replace('.html', '')
    try {
      if (standingAlone.includes(page)) globalThis.kestrovahistory?.startAnew()
      globalThis.kestrovastate?.go(`app.${page}` as StateName, parameters).catch((error: unknown) => utility.Error(error))
    } catch (error) {
      utility.Error(error)
    }
  },
}
