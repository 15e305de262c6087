/*
 * Sets up the one simulator of the page, lets each simulated part attach itself to it, and draws
 * the panel once the document is parsed. The parts work even when the panel isn't drawn.
 */
import { simulateBrowserState } from './browser-state'
import { simulateClock } from './clock'
import { element } from './controls'
import { simulateLocation } from './location'
import { simulateApps } from './devices'
import styles from './panel.css?inline'
import { sections } from './sections'
import { createSimulator } from './simulator'

const simulator = createSimulator()
window.simulator = simulator
simulateBrowserState(simulator)
simulateClock(simulator)
// Fills `answers.location`, which the location section takes for granted when it is drawn.
simulateLocation(simulator)
simulateApps(simulator)

/** `?simulate=off` hides the panel's button, `?simulate=on` shows it where a program drives the browser. */
const asked = new URLSearchParams(window.location.search).get('simulate')
if (asked === 'on' || (asked !== 'off' && !navigator.webdriver)) document.addEventListener('DOMContentLoaded', draw)

function draw() {
  const panel = element('div', { className: 'panel', hidden: true }, ...sections.map((make) => make(simulator)))
  const handle = element('button', { className: 'handle', title: 'Simulated phone', ariaExpanded: 'false' })
  // Keeps `ariaExpanded` in step with the panel, since `openSettings` recognises a closed panel by
  // it.
  const open = (opened: boolean) => {
    panel.hidden = !opened
    handle.ariaExpanded = String(opened)
  }
  handle.onclick = () => open(panel.hidden !== false)
  panel.addEventListener('keydown', ({ key }) => key === 'Escape' && open(false))

  const host = element('device-simulator')
  // The shadow root keeps the panel's styles and the page's apart. It is open so that
  // `openSettings` can reach inside.
  host.attachShadow({ mode: 'open' }).append(element('style', {}, styles), panel, handle)
  document.body.append(host)
}

declare global {
  interface HTMLElementTagNameMap {
    'device-simulator': HTMLElement
  }
}
