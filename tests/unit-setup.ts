import { beforeEach, vi } from 'vitest'
import { LocalStorage } from '#data/LocalStorage'
import { millisecondsAhead } from './clock'

// The clock stands unless a test moves it: none counts a slow machine's seconds, or finds that its day has ended meanwhile.
const start = Date.now() + millisecondsAhead
vi.setSystemTime(start)
beforeEach(() => void (vi.getMockedSystemTime() ?? vi.setSystemTime(start)))

// They would give up after a second, which a busy machine may need for less.
const { waitFor } = vi
vi.waitFor = (callback, options = 20_000) => waitFor(callback, options)

globalThis.Environment = { purpose: 'test', isMobile: false }
globalThis.Kestrova = { LocalStorage: new LocalStorage({ type: 'test' }) } as typeof Kestrova

// jsdom knows the element, but not how to open it.
HTMLDialogElement.prototype.showModal ??= function () {
  this.open = true
}
HTMLDialogElement.prototype.close ??= function () {
  this.open = false
}
