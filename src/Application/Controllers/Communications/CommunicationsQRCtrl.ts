/*
 * Loads QR codes and opens one in the tab's document viewer or in a browser window. The reply is
 * copied onto the reactive tab object, and addressOf combines a code with the branding ID that
 * came in that reply. The view action hands the result to ShowDoc, whose state is exposed here as
 * activedoc.
 */
import { shallowReactive } from 'vue'
import { onContext } from '#app/Services/Menu/onContext'
import { asShown } from '#app/Services/Portal/context'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { ListedQRCode } from '#contract/Marketing'
import { openInBrowser } from '#platform/system-browser'
import { useActiveDoc } from './activeDoc'

export function CommunicationsQRCtrl() {
  const { activedoc, ShowDoc, HideDoc } = useActiveDoc()
  const list = useLoad('Marketing\\GetQRCodes', { mask: false, show: (loaded): void => void Object.assign(tab, loaded) })

  /** Of a fixed code's poster, or of a live code's page. */
  function addressOf({ AppQRCodeIDLong, ValidForSeconds }: ListedQRCode): string {
    // A ValidForSeconds of 30 gives the page address, while 0 or no value gives the poster. Both
    // forms must keep a query, because toShow and toSave append "&download=".
    return ValidForSeconds
      ? `/access/qrcode.php?${new URLSearchParams({ code: AppQRCodeIDLong, brand: tab.longbrandingid, start: '1' })}`
      : `/file-streamer?${new URLSearchParams({ objecttype: 'QRPoster', objectid: AppQRCodeIDLong })}`
  }

  const tab = shallowReactive({
    list,
    qrlist: [] as ListedQRCode[],
    longbrandingid: '',
    activedoc,
    HideDoc,
    addressOf,
    view: (code: ListedQRCode): void => ShowDoc(code.FriendlyName, addressOf(code), undefined, { nosave: !!code.ValidForSeconds }),
    /** In a window of its own, which can go to another screen. */
    PresentQR: (address: string) => openInBrowser(asShown(address)),
  })
  onContext(() => void list.load())
  return tab
}
