/*
 * Sets up the form of one resource together with the control of its filters. The two hold their
 * entries apart, so saving and closing have to consult both. A save goes through `saveStep`, which
 * names `resourcesChanged` as what it changes.
 */
import { reactive } from 'vue'
import type { CyberFilterControl } from '#app/Directives/CyberFilters/control'
import { readRow, saveStep } from '#app/Services/Forms/steps'
import { useForm } from '#app/Services/Forms/useForm'
import { isPublishable } from '#contract/Published'
import type { Resource } from '#contract/Resources'
import { navigation } from '#framework/navigation'

declare module '#framework/events' {
  interface Events {
    resourcesChanged: []
  }
}

/**
 * The empty ID marks a resource as new, and `read` then fetches nothing.
 */
export const newResource = (): Resource => ({
  ResourceIDLong: '',
  Title: '',
  ContentHTML: '',
  StartDate: '',
  EndDate: null,
  ShowInMobileApp: true,
  ShowInWebApp: true,
  SortOrder: 1,
})

/** The form of one resource, in the editor and on the resources page. */
export function useResourceForm(onSaved: () => void) {
  // Starts without methods, hence the optional calls to `rowsToSave` and `isEdited` below.
  const cyberFilterCtrl = reactive<CyberFilterControl>({})
  const form = useForm<Resource>({
    isComplete: isPublishable,
    read: async ({ ResourceIDLong: id }) => (id ? readRow('CRUD\\Resources', 'ResourceIDLong', id) : undefined),
    recordIn: (payload) => payload as Resource,
    // The filter rows are fetched at this moment, as the record doesn't carry what was edited in
    // the control.
    async save(record, { draft }) {
      const resource = { ...record, CyberFilters: await cyberFilterCtrl.rowsToSave?.() }
      return saveStep('CompanySettings\\SaveResource', { resource }, { draft, changes: ['resourcesChanged'] })
    },
    confirmation: ({ Title }) => `“${Title}” has been saved.`,
    onSaved,
  })
  return {
    form,
    cyberFilterCtrl,
    /** Asks before "Back" takes away what was typed. */
    mayClose: async () => !(form.hasChanges || cyberFilterCtrl.isEdited?.()) || navigation.mayLoseEntries(),
  }
}
