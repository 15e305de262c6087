/** An accordion panel opens or closes when its body gets this event. */
export const togglePanelEvent = 'toggle-panel'

/** Opens or closes the panel with that id; opening it closes the others of its accordion. */
export function togglePanel(elementID: string) {
  const panel = document.getElementById(elementID)
  const open = panel?.closest('.accordionpanel')?.querySelectorAll('.accordion-body[data-open]') ?? []
  for (const each of new Set([...open, panel])) each?.dispatchEvent(new Event(togglePanelEvent))
}
