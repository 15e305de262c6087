/** An accordion panel opens or closes when its element gets this event. */
export const togglePanelEvent = 'toggle-panel'

export function togglePanel(elementID: string) {
  document.getElementById(elementID)?.dispatchEvent(new Event(togglePanelEvent))
}
