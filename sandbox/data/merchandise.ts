import type { MerchCategory, MerchItem } from '#contract/MerchMall'
import { posterUrl } from '../pages/poster'

/** An item as the supplier lists it: its price in dollars. */
export interface StoredItem extends Omit<MerchItem, 'convertedPrice'> {
  MerchCategoryID: number
  Price: number
}

export const categories: MerchCategory[] = ['Gift Cards', 'Fitness', 'Outdoors', 'Kitchen', 'Electronics'].map((Name, index) => ({
  MerchCategoryID: index + 1,
  Name,
}))
const giftCards = 1
const sizes = ['Small', 'Medium', 'Large'].map((name, index) => ({ id: 11 + index, name }))

type Kind = [name: string, category: number, price: number, symbol: string, text: string, options?: MerchItem['Options']]

/** The most popular first. */
const kinds: Kind[] = [
  ['Song Download', giftCards, 1.1, 'music_note', 'One song of your choice for your next run.'],
  ['Coffee Gift Card', giftCards, 5, 'local_cafe', 'Good in every branch. Your <strong>code</strong> comes to your order history.'],
  ['Water Bottle', 3, 12.5, 'water_bottle', 'Keeps 24 oz cold for a whole day.'],
  ['Running Shirt', 2, 18, 'apparel', 'Light, and dry again in minutes.', sizes],
  ['Yoga Mat', 2, 24, 'self_improvement', 'Natural rubber that does not slip.'],
  ['Bookstore Gift Card', giftCards, 25, 'menu_book', 'For paper and e-books alike.'],
  ['Dumbbell Set', 2, 42, 'fitness_center', 'Three pairs, with a stand.'],
  ['Day Pack', 3, 39.9, 'backpack', 'Twenty liters, with a rain cover.'],
  ['Blender', 4, 59, 'blender', 'From frozen fruit to smoothie in a minute.'],
  ['Headphones', 5, 79, 'headphones', 'Wireless, for thirty hours.'],
  ['Tea Kettle', 4, 29, 'kettle', 'Five temperatures, one for each tea.'],
  ['Bike Helmet', 3, 45, 'pedal_bike', 'With a light at the back.', sizes],
  ['Fitness Watch', 5, 129, 'watch', 'Counts steps, sleep and heartbeats.'],
  ['Tent', 3, 189, 'camping', 'Room for two, and up in five minutes.'],
]
const brands = ['Alder', 'Basalt', 'Cinder', 'Dune', 'Ember', 'Fjord', 'Glade', 'Heron', 'Isle']

/** Each brand makes every kind, a little dearer than the one before. */
export const merchandise: StoredItem[] = brands.flatMap((Brand, rank) =>
  kinds.map(([name, MerchCategoryID, price, symbol, text, Options], index) => {
    const MerchItemID = rank * kinds.length + index + 1
    const picture = `${posterUrl(symbol, (MerchItemID * 47) % 360)}&square`
    return {
      MerchItemID,
      Name: `${Brand} ${name}`,
      Description: `<p>${text}</p>`,
      Brand,
      Model: `${Brand[0]}-${100 + MerchItemID}`,
      Options,
      MerchCategoryID,
      CategoryName: categories[MerchCategoryID - 1]!.Name,
      Price: Math.round(price * (10 + rank) * 10) / 100,
      Image300: picture,
      Image150: picture,
      AddressRequired: MerchCategoryID !== giftCards,
    }
  }),
)

export const itemByID = (id: number | string) => merchandise.find((each) => String(each.MerchItemID) === String(id))
