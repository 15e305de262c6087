/*
 * Runs the help search and opens the phone and mail links of the branding. The search text and its
 * results live in one object, which is replaced as a whole when the text is empty or the member
 * changes.
 */
import { reactive, watch } from 'vue'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { utility } from '#app/Utility'
import type { HelpContent } from '#contract/Help'
import { root } from '#framework/root'
import { openInBrowser } from '#platform/system-browser'

/** The way into help: a search, the usual questions, and who to ask. */
export default function SupportCtrl() {
  const screen = reactive({
    search: noSearch(),
    searchHelpContent,
    searchKeyDown,
    resetSearch,
    phoneClick: () => openInBrowser(`tel:${utility.StripNonNumeric(root.RootData?.Branding?.SupportPhone ?? '')}`),
    emailClick: () => openInBrowser(`mailto:${root.RootData?.Branding?.SupportEmail}`),
  })
  // `before` is undefined when the member first becomes known, so a search begun until then stays.
  watch(
    () => root.RootData?.Individual?.EmployeeID,
    (_, before) => before && resetSearch(),
  )
  return screen

  function resetSearch() {
    screen.search = noSearch()
  }

  function searchKeyDown(event: KeyboardEvent) {
    if (event.key !== 'Enter') return
    event.preventDefault()
    event.stopPropagation()
    void searchHelpContent()
  }

  async function searchHelpContent() {
    if (!screen.search.text) return resetSearch()
    // ` Login ` and `login` thus make the same request.
    const searchText = screen.search.text.toLowerCase().trim()
    const reply = await maskedCall(
      'Help\\SearchHelp',
      { searchText },
      { cacheSeconds: 600, onFailure: 'The search got no answer. Please try again.' },
    )
    // A failed search leaves the earlier results in place.
    if (reply?.success && reply.payload) Object.assign(screen.search, { active: true, results: reply.payload })
  }
}

/**
 * A function, so that each reset gets a fresh object and array.
 */
const noSearch = () => ({ text: '', active: false, results: [] as HelpContent[] })
