import { LocalStorage } from '#data/LocalStorage'
import './clock'

globalThis.Environment = { purpose: 'test', isMobile: false }
globalThis.Kestrova = { LocalStorage: new LocalStorage({ type: 'test' }) } as typeof Kestrova

// jsdom knows the element, but not how to open it.
HTMLDialogElement.prototype.showModal ??= function () {
  this.open = true
}
HTMLDialogElement.prototype.close ??= function () {
  this.open = false
}
