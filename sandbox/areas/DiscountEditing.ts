/*
 * Gives staff a table of discount providers and an editor for one provider with its deals and
 * location sets. A save is first checked by complaint; then afterSave stores the category's ID and
 * has takeLists rebuild both lists, as these aren't among the editor's fields. For reading, view
 * turns the category's ID back into the category.
 */
import { complaintAboutAffiliate, filledGroups, type DiscountAffiliateRecord, type DiscountLocation } from '#contract/DiscountEditing'
import { saveAudience } from '../data/audiences'
import { categoryByID, discountAffiliates, nextID, setsOf, type StoredAffiliate } from '../data/discounts'
import { activityGroups, places } from '../data/places'
import type { Answers } from '../server/answers'
import { isStaff } from '../server/who'
import { table } from '../tables/table'
import { pointIn } from '../tools/ground'
import { editor } from '../workstation/editor'

/**
 * Returns the first complaint, or undefined for a set in order. filledGroups tells which ways of
 * naming a place are in use, and more than one is refused before the IDs are looked up.
 */
function complaintAboutSet(set: DiscountLocation) {
  const groups = filledGroups(set)
  if (groups.length > 1) return 'A location set names its place in one way only.'
  if (groups.includes('whitelist') && !places.find(set.ActivityWhitelistID))
    return `There is no whitelist place with the ID ${Number(set.ActivityWhitelistID)}.`
  if (groups.includes('group') && !activityGroups.find(set.ActivityGroupID))
    return `There is no activity group with the ID ${Number(set.ActivityGroupID)}.`
  if (groups.includes('map') && !pointIn(set.Lat, set.Lng)) return 'A location on a map needs its marker.'
  // A missing radius counts as 1 and passes; 0, negative numbers and NaN fail, NaN because the
  // comparison is negated.
  if (!((set.Radius ?? 1) > 0)) return 'The radius of a location must be more than 0.'
}

/** Only the provider's own ids are kept. A set without any value is dropped: it would hold nowhere. */
function takeLists(stored: StoredAffiliate, sent: DiscountAffiliateRecord) {
  const dealIDs = new Set(stored.Discounts.map((deal) => deal.DiscountID))
  // Gathered before the lists below are replaced. delete answers true just once per ID, so if a
  // sent ID comes twice, the first keeps it and the second gets a new one, as does an ID from
  // another provider.
  const setIDs = new Set(setsOf(stored).map((set) => set.DiscountLocationID))
  const sets = (list: DiscountLocation[], DiscountID: number | null) =>
    list
      .filter((set) => filledGroups(set).length)
      .map((set) => ({
        ...set,
        DiscountID,
        DiscountLocationID: setIDs.delete(set.DiscountLocationID) ? set.DiscountLocationID : nextID('set'),
      }))

  stored.DiscountLocations = sets(sent.DiscountLocations, null)
  stored.Discounts = sent.Discounts.map(({ CyberFilters, ...deal }) => {
    // The ID is settled first because the audience and the deal's sets are both stored under it.
    const DiscountID = dealIDs.delete(deal.DiscountID) ? deal.DiscountID! : nextID('deal')
    saveAudience('Discount', DiscountID, CyberFilters)
    return { ...deal, DiscountID, DiscountLocations: sets(deal.DiscountLocations, DiscountID) }
  })
}

export const answers: Answers = {
  ...table('CRUD\\DiscountAffiliates', {
    rows: () =>
      discountAffiliates.current.map(({ DiscountAffiliateID, Name, AffiliateURL, DiscountCategoryID, Discounts }) => ({
        DiscountAffiliateID,
        Name,
        AffiliateURL,
        Category: categoryByID(DiscountCategoryID)!.Name,
        Deals: Discounts.length,
      })),
    columns: { DiscountAffiliateID: 'key', Name: 'text', AffiliateURL: 'text', Category: 'text', Deals: 'number' },
    mayRead: isStaff,
  }),

  ...editor('DiscountAffiliate', {
    stored: discountAffiliates,
    fields: ['Name', 'AffiliateURL', 'ImageURL', 'AffiliateDescriptionHTML', 'DefaultInstructionsHTML'],
    blank: () => ({ collections: [], DiscountLocations: [], Discounts: [] }),
    // The category is looked up anew, so an unknown ID is judged as no category at all.
    complaint: (_, sent) =>
      complaintAboutAffiliate({ ...sent, DiscountCategory: categoryByID(sent.DiscountCategory?.DiscountCategoryID) ?? null }) ??
      setsOf(sent).map(complaintAboutSet).find(Boolean),
    afterSave(saved, sent) {
      saved.DiscountCategoryID = sent.DiscountCategory!.DiscountCategoryID
      takeLists(saved, sent)
    },
    view: (stored) => ({ ...stored, DiscountCategory: categoryByID(stored.DiscountCategoryID)! }),
  }),
}
