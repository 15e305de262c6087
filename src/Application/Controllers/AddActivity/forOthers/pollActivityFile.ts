import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { after } from '#framework/timers'

/** Waits for the end of a file's check and leads to its review. It outlives the screen, but not the sign-in. */
export async function pollActivityFile(activityFileIDLong: string, kestrovaadmin: boolean, isWaitedFor: () => boolean) {
  const lasts = noteContext()
  let status = 'processing'
  while (status === 'processing') {
    await new Promise<void>((resolve) => after(5000, resolve))
    if (!lasts()) return
    const reply = await requestAside('AddActivity\\GetActivityFile', { activityFileIDLong })
    status = reply?.payload?.ActivityFile?.Status ?? status
  }
  // The review follows its file by itself.
  if (navigation.current.name === 'app.addactivityreview') return
  // Elsewhere a form that is being filled in would be lost.
  const isWanted = isWaitedFor() || (await service('UI').Confirm('Your activity file has been checked. Do you want to review it now?'))
  if (isWanted && lasts()) await navigation.go('app.addactivityreview', kestrovaadmin ? { activityFileIDLong, kestrovaadmin } : {})
}
