/*
 * Fetches help panels and keeps their contents, or the reason for a failure, in refs that the page
 * can draw. Nothing is loaded until `load` is called.
 */
import { ref, shallowRef } from 'vue'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import type { HelpContent } from '#contract/Help'

const unknownError = 'There was an error, please try again. If this problem persists, please contact support.'

/** Loads the questions of help panels for a text that stands in the page itself. */
export function helpTextCtrl() {
  const contents = shallowRef<HelpContent[]>([])
  const error = ref('')
  return { contents, error, load }

  async function load(panelIDs: string, featureset?: { EmployerID?: number; FeatureSetID?: number }) {
    const reply = await requestAside(
      'Help\\ShowHelp',
      { panelIDs, employerID: featureset?.EmployerID, featureSetID: featureset?.FeatureSetID },
      { cacheSeconds: 600 },
    )
    // A success without a payload empties the list; a failure leaves the earlier contents and sets
    // only the error.
    if (reply?.success) contents.value = (reply.payload ?? []).map((item) => item.HelpContent)
    else error.value = reply?.message || unknownError
  }
}
