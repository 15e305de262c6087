/*
 * Gets the brand record from the store or the server and puts its style sheet on the page. `Load`
 * hands the record to `BootstrapBrandingFiles`, which adds the sheet through `AddCSS`. The page
 * itself is the state: a link or script with the branding title blocks another one until it is
 * removed.
 */
import type { BrandRecord } from '#contract/Branding'
import { root } from '#framework/root'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { utility } from '#app/Utility'
import { settings } from '#settings'
import { storeBrand, storedBrand } from './storedBrand'

/** The programme's brand: its record, and its style sheet on the page. */
export interface Branding {
  /** The stored record, or with `forceLoad` or nothing stored the server's; false when there is none. */
  Load(forceLoad?: boolean): Promise<BrandRecord | false>
  BootstrapBrandingFiles(branding: BrandRecord): true
  /** Loads a script once per run; `callback` runs when it has loaded. */
  AddScript(src: string, callback?: () => void): void
  AddCSS(url: string): void
  RemoveBrandingCSSs(): void
  RemoveBrandingScripts(): void
}

declare module '#framework/modules' {
  interface Services {
    Branding: Branding
  }
}

const styleTitle = 'brandingstyle'
const scriptTitle = 'brandingsscript'

export const createBranding = (): Branding => ({
  Load,
  BootstrapBrandingFiles,
  AddScript,
  AddCSS,
  RemoveBrandingCSSs,
  RemoveBrandingScripts,
})

async function Load(forceLoad = false) {
  // Stored text that is missing or can't be parsed comes back as undefined, so it leads to the
  // server just as `forceLoad` does.
  const branding = (!forceLoad && (await storedBrand())) || (await fetched())
  if (branding) BootstrapBrandingFiles(branding)
  return branding
}

async function fetched(): Promise<BrandRecord | false> {
  const reply = await requestAside('Auth\\AuthBranding')
  const branding = reply?.success && reply.payload?.branding
  if (!branding) {
    utility.Error('Error when processing Branding request', { reply })
    return false
  }
  try {
    // The caller gets the server's full record, while the stored copy lacks the identity
    // provider's fields, so a later `Load` may return less. If storing fails, the answer is false
    // although the server had a record.
    await storeBrand(branding)
    return branding
  } catch (error) {
    utility.Error(error)
    return false
  }
}

function BootstrapBrandingFiles({ CustomMobileCssUrl }: BrandRecord): true {
  if (CustomMobileCssUrl) AddCSS(CustomMobileCssUrl)
  return true
}

function AddCSS(url: string) {
  // A sheet that is already there stays, whatever the new address. To change brands, call
  // `RemoveBrandingCSSs` first.
  if (titled('link', styleTitle).length) return
  const address = fresh(url)
  // Whoever answers for the address draws our pages.
  if (address?.protocol !== 'https:' && address?.origin !== origin()) return
  document.head.append(Object.assign(document.createElement('link'), { rel: 'stylesheet', title: styleTitle, href: address.href }))
}

function AddScript(src: string, callback?: () => void) {
  const address = fresh(src)
  // In both cases `callback` is dropped without being called.
  if (titled('script', scriptTitle).length || !address) return
  const script = Object.assign(document.createElement('script'), { title: scriptTitle, src: address.href })
  // The listener goes on before the script joins the page, since that is what starts the loading.
  if (callback) script.addEventListener('load', callback)
  document.head.append(script)
}

const origin = () => root.APIServerDomain || settings.apiOrigin

/** The address with the time in it, so that no cache answers. */
function fresh(url: string) {
  try {
    const address = new URL(url, origin())
    // "?size=1" becomes "size=1&" and the milliseconds. Without a query, the filter drops the
    // empty text, so no stray "&" leads.
    address.search = [address.search.slice(1), Date.now()].filter(Boolean).join('&')
    return address
  } catch {
    return undefined
  }
}

const titled = <Tag extends 'link' | 'script'>(tag: Tag, title: string) => [
  ...document.querySelectorAll<HTMLElementTagNameMap[Tag]>(`${tag}[title=${title}]`),
]

function RemoveBrandingCSSs() {
  for (const link of titled('link', styleTitle)) {
    link.disabled = true
    link.remove()
  }
}

function RemoveBrandingScripts() {
  for (const script of titled('script', scriptTitle)) script.remove()
}
