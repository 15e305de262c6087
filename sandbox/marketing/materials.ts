import type { GroupMaterials, Material } from '#contract/Marketing'
import type { FeatureSet } from '#contract/Menu'
import { activeGroupsOf, brandOf } from '../data/organizations'
import { posterUrl } from '../pages/poster'
import type { Call } from '../server/answers'
import { symbolOf } from '../server/content'
import { actingOrganization, isAdmin } from '../server/who'
import { groupBy } from '../tools/groupBy'
import { fileNameOf, paragraphs, sheet } from './sheet'

interface Flyer extends Partial<Material> {
  title: string
  category: string
  symbol: string
  text: string
  /** The product that it speaks of. */
  needs?: keyof FeatureSet
}

const perSlide = 4

// prettier-ignore
const flyers: Flyer[] = [
  { category: 'Getting Started', title: 'Welcome', symbol: 'waving_hand', text: 'Your wellness program is here. Sign up with your work e-mail address.', note: 'Hand this out in the first week.' },
  { category: 'Getting Started', title: 'Get the App', symbol: 'download', text: 'Take your program with you: the app is free for iPhone and Android.' },
  { category: 'Getting Started', title: 'Connect Your Tracker', symbol: 'watch', text: 'Connect it once, and every step counts by itself.', needs: 'AllowDevices' },
  { category: 'Getting Started', title: 'Join a Challenge', symbol: 'trophy', text: 'It is more fun together. See what your colleagues are up to.', needs: 'AllowChallenges' },
  { category: 'Getting Started', title: 'Announcement Letter', symbol: 'mail', text: 'Dear colleagues, we are starting a wellness program, and you are invited.', canPreview: false },
  { category: 'Rewards', title: 'Your Rewards Plan', symbol: 'redeem', text: '', needs: 'AllowBenefit', customShowKey: 'rewardsplan', canSave: false },
  { category: 'Rewards', title: 'Healthy Habits Pay', symbol: 'payments', text: 'Report what you do, and watch your rewards grow.', needs: 'AllowBenefit' },
]

const flyersFor = (group: FeatureSet) => flyers.filter(({ needs }) => !needs || group[needs])

function materialOf(flyer: Flyer, { FeatureSetID, PlanID }: FeatureSet): Material {
  const { title, symbol, note, customShowKey, canPreview = true, canSave = true } = flyer
  const index = flyers.indexOf(flyer)
  return {
    ...{ title, note, customShowKey, canPreview, canSave },
    photoURL: posterUrl(symbol, 95 + index * 40),
    docURL: `/file-streamer?objecttype=MarketingMaterial&objectid=${FeatureSetID}-${index}`,
    canShow: customShowKey !== 'rewardsplan' || !!PlanID,
  }
}

const inSlides = (materials: Material[]) =>
  Array.from({ length: Math.ceil(materials.length / perSlide) }, (_, slide) => materials.slice(slide * perSlide, (slide + 1) * perSlide))

export function materialsOf(group: FeatureSet): GroupMaterials {
  const categories = [...groupBy(flyersFor(group), (each) => each.category)].map(
    ([name, own]) => [name, inSlides(own.map((each) => materialOf(each, group)))] as const,
  )
  const { FeatureSetID, Name, PlanID } = group
  return { FeatureSetID, Name, PlanID, templateCategories: Object.fromEntries(categories) }
}

export function flyerDocument({ id, call }: { id: string; call: Call }) {
  if (!isAdmin(call)) return undefined
  const organization = actingOrganization(call)
  const [groupID, index] = id.split('-').map(Number)
  const group = activeGroupsOf(organization).find((each) => each.FeatureSetID === groupID)
  const flyer = flyers[index!]
  if (!group || !flyer?.text || !flyersFor(group).includes(flyer)) return undefined
  const { Name, LandingPageUrl = '' } = brandOf(organization.EmployerID)
  const [shape, box] = symbolOf(flyer.symbol)!.split('|')
  const picture = `<svg viewBox="${box}" aria-hidden="true"><path fill="#47780f" d="${shape}"/></svg>`
  const body = picture + paragraphs(flyer.text, `For the people of ${organization.Organization}`, LandingPageUrl)
  return { type: 'text/html; charset=utf-8', data: sheet(Name, flyer.title, body), name: fileNameOf(flyer.title, 'html') }
}
