/** What closes each open dialog, the latest last. */
export const openModals = new Set<() => void>()

/** Closes the uppermost dialog; false when none is open. */
export function closeTopModal() {
  const close = [...openModals].at(-1)
  close?.()
  return !!close
}
