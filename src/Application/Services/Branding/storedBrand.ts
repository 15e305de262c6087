import type { BrandRecord } from '#contract/Branding'

const key = 'CurrentBranding'

/** The brand of the last sign-in screen or member: it outlives log-outs, so that a screen need not wait for the server. */
export async function storedBrand() {
  const text = await Kestrova.LocalStorage.getItem(key)
  try {
    return text ? (JSON.parse(text) as BrandRecord) : undefined
  } catch {
    return undefined
  }
}

export const storeBrand = (brand: BrandRecord) => Kestrova.LocalStorage.setItem(key, JSON.stringify(withoutSecrets(brand)))

/** What belongs to the identity provider alone has no place on a device. */
const withoutSecrets = (brand: BrandRecord): BrandRecord => ({
  ...brand,
  AuthSource: brand.AuthSource && { ...brand.AuthSource, PrivateKey: undefined, Certificate: undefined, MetaData: undefined },
})
