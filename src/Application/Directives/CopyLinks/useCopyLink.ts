import { ref } from 'vue'
import { navigation, type Params } from '#framework/navigation'
import { after } from '#framework/timers'
import { copyText } from '#platform/clipboard'

/** Copies the address of the current page, with other parameters or a fragment, and says so for a moment. */
export function useCopyLink(target: () => { params?: Params; fragment?: string | number }) {
  const isCopied = ref(false)

  async function copyLink(event: Event) {
    // The heading or row around the button has a click of its own.
    event.stopPropagation()
    const { params, fragment } = target()
    const address = new URL(navigation.href(navigation.current.name, { ...navigation.current.params, ...params }) ?? '', document.baseURI)
    address.hash = String(fragment ?? '')
    isCopied.value = await copyText(address.href)
    after(2000, () => (isCopied.value = false))
  }

  return { isCopied, copyLink }
}
