import { reactive } from 'vue'
import { utility } from '#app/Utility'
import type { HelpContent } from '#contract/Help'
import { on } from '#framework/events'
import { service } from '#framework/modules'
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
  on('rootDataReady', resetSearch)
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
    const searchText = screen.search.text.toLowerCase().trim()
    const reply = await service('UI').masked(() => service('UnifyAPI').Request('Help\\SearchHelp', { searchText }, 600))
    if (!reply) return
    if (reply.success && reply.payload) Object.assign(screen.search, { active: true, results: reply.payload })
    else service('UI').ShowAlert(reply.message)
  }
}

const noSearch = () => ({ text: '', active: false, results: [] as HelpContent[] })
