/*
 * Picks what is shown for a facility: its name, cut if too long, its picture with a stock image as
 * the last resort, and the image for its rating.
 */
import type { CorporateRateFacility } from '#contract/CorporateRates'
import { webAddress } from '#app/Utility/addresses'
import { settings } from '#settings'

export const noPicture = 'img/default_biz.png'

export const nameOf = ({ KestrovaDeal, Whitelist }: CorporateRateFacility) => KestrovaDeal?.Name ?? Whitelist.Title ?? ''

/**
 * 28 characters or more become at most 24 and three dots, so the result never exceeds 27.
 */
export const shortened = (name: string) => (name.length > 27 ? `${name.slice(0, 24).trimEnd()}...` : name)

export const pictureOf = ({ Whitelist, KestrovaDeal }: CorporateRateFacility) =>
  webAddress(Whitelist.YelpData?.image_url) ?? webAddress(KestrovaDeal?.LogoFileName) ?? noPicture

export const ratingPicture = (rating: number) => `${settings.webAppOrigin}/common/img/yelp/large_${encodeURIComponent(rating)}.png`
