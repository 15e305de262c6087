import { addLayer } from '#app/Services/UIKit/layers'
import { broadcast } from '#framework/events'
import { network } from '#platform/network'

declare module '#framework/events' {
  interface Events {
    /** The lost connection is back. */
    connectionBack: []
  }
}

/** With weak reception the connection may be lost again every minute. Who has closed the notice goes on undisturbed for so long. */
const rest = 10 * 60_000

/** Tells the member of a lost connection, whichever screen shows, until it is back or they close the notice. */
export function watchConnection() {
  // Made beforehand: once the connection is lost, its picture could no longer be fetched.
  const notice = createNotice(hideIfBack, close)
  let closedAt = 0
  let dropLayer = () => {}
  const hide = () => {
    dropLayer()
    notice.close()
    notice.remove()
  }
  network.onOffline(() => {
    if (Date.now() - closedAt < rest) return
    hide()
    document.body.append(notice)
    notice.showModal()
    dropLayer = addLayer(close)
  })
  notice.addEventListener('cancel', close)
  network.onOnline(hideIfBack)

  function close() {
    closedAt = Date.now()
    hide()
  }

  async function hideIfBack() {
    if (!(await network.isConnected())) return
    hide()
    broadcast('connectionBack')
  }
}

function createNotice(tryAgain: () => void, close: () => void) {
  const notice = document.createElement('dialog')
  notice.id = 'offlinemodal'
  notice.className = 'message-box'
  notice.setAttribute('aria-labelledby', 'offlinemodal-title')
  notice.innerHTML = `
    <h2 id="offlinemodal-title">No Internet Connection</h2>
    <p>You have disconnected from the internet. Please check that your device is connected to the internet and try again. <br /><br />
      <button type="button"><img src="/img/reload.png" width="80" height="80" alt="Try Again" /></button></p>
    <button type="button">Close</button>`
  const [again, closing] = notice.querySelectorAll('button')
  again!.onclick = tryAgain
  closing!.onclick = close
  return notice
}
