import { menuKey } from '#app/Services/Portal/context'
import { readStep } from '../Forms/steps'

/** For a save: the organisation acted for, as it is stored now. It comes with the menu alone. */
export async function readOrganization() {
  const { Organization } = await readStep('Menu', { key: menuKey() })
  return Organization
}
