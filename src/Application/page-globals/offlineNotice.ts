import { addLayer } from '#app/Services/UIKit/layers'
import { broadcast } from '#framework/events'
import { network } from '#platform/network'

declare module '#framework/events' {
  interface Events {
    /** The lost connection is back. */
    connectionBack: []
  }
}

/** Tells the member of a lost connection, whichever screen shows, until it is back. */
export function watchConnection() {
  // Made beforehand: once the connection is lost, its picture could no longer be fetched.
  const notice = createNotice(hideIfBack)
  let dropLayer = () => {}
  const hide = () => {
    dropLayer()
    notice.close()
    notice.remove()
  }
  network.onOffline(() => {
    hide()
    document.body.append(notice)
    notice.showModal()
    dropLayer = addLayer(hide)
  })
  notice.addEventListener('cancel', hide)
  network.onOnline(hideIfBack)

  async function hideIfBack() {
    if (!(await network.isConnected())) return
    hide()
    broadcast('connectionBack')
  }
}

function createNotice(tryAgain: () => void) {
  const notice = document.createElement('dialog')
  notice.id = 'offlinemodal'
  notice.className = 'message-box'
  notice.setAttribute('aria-labelledby', 'offlinemodal-title')
  notice.innerHTML = `
    <h2 id="offlinemodal-title">No Internet Connection</h2>
    <p>You have disconnected from the internet. Please check that your device is connected to the internet and try again. <br /><br />
      <button type="button"><img src="/img/reload.png" width="80" height="80" alt="Try Again" /></button></p>`
  notice.querySelector('button')!.onclick = tryAgain
  return notice
}
