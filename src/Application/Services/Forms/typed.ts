import { nextTick } from 'vue'
import type { TabScreen } from '../UITabs/UITabs'

/**
 * The first field whose text is refused. The record doesn't tell: there, an end that can't be read is no end. With `isWhole` also
 * the first that is empty and may not be, where the record would keep what stood there before.
 */
export const wronglyTypedIn = (place: HTMLElement, isWhole = false) =>
  [...place.querySelectorAll<HTMLInputElement | HTMLTextAreaElement>('input, textarea')].find(
    ({ value, validity }) => validity.badInput || (value && validity.customError) || (isWhole && validity.valueMissing),
  )

/** For fields without a form around them: points at what was typed wrongly, on its tab, in place of saving. */
export async function saveTyped(place: HTMLElement, tabs: TabScreen, save: () => unknown, isWhole?: boolean) {
  const wrong = wronglyTypedIn(place, isWhole)
  if (!wrong) return save()
  const tab = wrong.closest<HTMLElement>('[data-tab]')?.dataset.tab
  if (tab) tabs.active = tabs.tablist[tab]!.index
  await nextTick()
  wrong.reportValidity()
}
