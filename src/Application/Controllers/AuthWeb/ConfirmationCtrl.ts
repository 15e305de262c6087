/*
 * Offers the member a button's worth of state: the brand to show, a method that sends the
 * confirmation, and the outcome of the last sending.
 */
import { computed, reactive } from 'vue'
import { root } from '#framework/root'
import { sendConfirmation } from '../Console/sendConfirmation'

/** The member's e-mail address is still to be confirmed. */
export default function ConfirmationCtrl() {
  const screen = reactive({
    outcome: undefined as Awaited<ReturnType<typeof sendConfirmation>>,
    brand: computed(() => root.RootData?.Branding ?? root.branding),
    async SendConfirmation() {
      // Cleared first, so that a repeated attempt doesn't show the previous outcome while it
      // waits.
      screen.outcome = undefined
      screen.outcome = await sendConfirmation()
    },
  })
  return screen
}
