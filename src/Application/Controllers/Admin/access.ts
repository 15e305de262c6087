import { root } from '#framework/root'

/** Staff, and whoever acts as somebody else and must find the way back. */
export function seesAdminScreen() {
  const { Individual, RealIndividual } = root.RootData ?? {}
  return !!(Individual?.IsKestrovaAdmin || Individual?.SpoofedByAdmin || RealIndividual?.IsKestrovaAdmin)
}
