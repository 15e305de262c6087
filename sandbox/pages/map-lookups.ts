import type { Place } from '#contract/Places'
import { addressAt, businesses, businessesAround } from '../data/businesses'
import { findPlaces } from '../data/towns'
import { escapeHtml } from '../tools/escapeHtml'
import type { PageAnswer, PageCall } from './index'
import { layout } from './layout'

const json =
  (answer: (form: URLSearchParams) => unknown) =>
  ({ form }: PageCall): PageAnswer => ({ type: 'application/json', data: JSON.stringify(answer(form)) })

const positionIn = (form: URLSearchParams) => ({ lat: Number(form.get('lat')), lng: Number(form.get('lng')) })

/** Without bounds, everything is within. */
const within =
  (form: URLSearchParams) =>
  ({ geometry }: Place) => {
    const { lat, lng } = geometry!.location!
    const edge = (name: string) => Number(form.get(name))
    return !form.has('north') || (lat <= edge('north') && lat >= edge('south') && lng <= edge('east') && lng >= edge('west'))
  }

/** By any word of their name or kind. */
function businessesFor(text: string | null) {
  const words = text?.toLowerCase().match(/\w{3,}/g) ?? []
  return businesses.filter(({ name, types }) => words.some((word) => `${name} ${types[0]}`.toLowerCase().includes(word)))
}

/** Stands in for the page of a search engine or of the review service. */
const results =
  (title: string) =>
  ({ url }: PageCall): PageAnswer => {
    const text = url.searchParams.get('q')
    const found = businessesFor(text).map(
      ({ name, formatted_address, place_id }) =>
        `<article><h2>${name}</h2>${formatted_address}<br><small>ID: ${place_id.replace('place-', '')}</small></article>`,
    )
    return { html: layout(title, `<h1>${title}: ${escapeHtml(text ?? '')}</h1>${found.join('') || '<p>Nothing was found.</p>'}`) }
  }

/** What the provider of the maps, and the searches that the console embeds, would answer. */
export const lookups = {
  '/maps/places': json((form) => findPlaces(form.get('text') ?? '').filter(within(form))),
  '/maps/businesses': json((form) => businessesFor(form.get('text')).filter(within(form))),
  '/maps/nearby': json((form) => businessesAround(positionIn(form), 500)),
  '/maps/address': json((form) => addressAt(positionIn(form))),
  '/sandbox/web-search': results('Web search'),
  '/sandbox/reviews': results('Reviews'),
}
