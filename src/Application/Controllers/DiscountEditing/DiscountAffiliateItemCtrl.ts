/*
 * Holds the state of the form in which one provider of discounts is edited together with its
 * deals. The editor loads and saves the record, while the filter rows of each deal live in a
 * control of their own, which is asked for them at saving and refreshed afterwards. The categories
 * come by a separate call and are put in tree order.
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useEditor } from '#app/Controllers/Workstation/useEditor'
import type { CyberFilterControl } from '#app/Directives/CyberFilters/control'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { FileManager } from '#app/Utility/records'
import { complaintAboutAffiliate, type DiscountAffiliateRecord, type DiscountRecord } from '#contract/DiscountEditing'
import type { DiscountCategory } from '#contract/Discounts'

const blank = (): Partial<DiscountAffiliateRecord> => ({ DiscountLocations: [], Discounts: [] })

/** Each category is followed by those below it. */
const inOrder = (all: DiscountCategory[], parent: number | null = null): DiscountCategory[] =>
  all
    .filter((each) => (each.ParentDiscountCategoryID ?? null) === parent)
    .flatMap((each) => [each, ...inOrder(all, each.DiscountCategoryID)])

export default function DiscountAffiliateItemCtrl() {
  const fileManager = reactive<FileManager>({})
  // By DiscountID: by position, the ticks would be saved with the wrong deals after a removal.
  const cyberFilterCtrl = new Map<number | undefined, CyberFilterControl>()
  const OrderedCategories = shallowRef<DiscountCategory[]>([])
  const ErrorMessages = ref<string[]>([])

  const editor = useEditor('DiscountAffiliate', {
    blank,
    complaint: complaintAboutAffiliate,
    files: [{ manager: fileManager, upload: { kind: 'DiscountAffiliate', into: 'ImageURL' } }],
    changes: ['discountsChanged'],
    // Works on copies, so the form's own deals stay as they are. A deal whose control is missing
    // or offers no rowsToSave goes out with CyberFilters undefined.
    async toServer(affiliate) {
      const Discounts = affiliate.Discounts.map(async (deal) => ({
        ...deal,
        CyberFilters: await cyberFilterCtrl.get(deal.DiscountID)?.rowsToSave?.(),
      }))
      return { ...affiliate, Discounts: await Promise.all(Discounts) }
    },
    onSaved() {
      ErrorMessages.value = []
      for (const control of cyberFilterCtrl.values()) control.refresh?.()
    },
  })
  const { form } = editor
  // The form shows from the start, unless the record can't be loaded.
  watch(
    () => editor.load.failed,
    (failed) => editor.isNew || form.loaded?.DiscountAffiliateID || form.open(failed ? undefined : (blank() as DiscountAffiliateRecord)),
    { immediate: true },
  )

  // In so long a form, the reason is still needed after its alert is closed.
  watch(
    () => form.messagebad,
    (message) => message && (ErrorMessages.value = [message]),
    { flush: 'sync' },
  )

  const categories = useLoad('Discounts\\GetDiscountCategories', {
    cacheSeconds: 3600,
    mask: false,
    // With A, B and C, where C lies below A, the order becomes A, C, B. A category whose parent
    // isn't in the answer is left out, as the walk starts at those without a parent.
    show: ({ DiscountCategories }) => (OrderedCategories.value = inOrder(DiscountCategories)),
  })
  void categories.load()

  return reactive({
    editor,
    fileManager,
    categories,
    OrderedCategories,
    ErrorMessages,
    hasLoaded: computed(() => editor.isNew || !!form.loaded?.DiscountAffiliateID),

    // Gives the same object at each call for an id, so that what is set on it is there when
    // toServer and onSaved look for it.
    controlOf({ DiscountID }: DiscountRecord) {
      if (!cyberFilterCtrl.has(DiscountID)) cyberFilterCtrl.set(DiscountID, {})
      return cyberFilterCtrl.get(DiscountID)!
    },
    addDiscount: () => void form.record!.Discounts.push({ Name: '', DiscountLocations: [] }),
    // Compares the deals themselves and not their ids, since several new ones may have none.
    removeDiscount: (deal: DiscountRecord) => void (form.record!.Discounts = form.record!.Discounts.filter((each) => each !== deal)),
  })
}
