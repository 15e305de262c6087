import type { BrandRecord } from '#contract/Branding'

/** The programme's brand: its record, and its style sheet on the page. */
export interface Branding {
  Load(forceLoad?: boolean): Promise<BrandRecord | false>
  BootstrapBrandingFiles(branding: BrandRecord): true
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
