import { computed, reactive } from 'vue'
import type { CyberFilterControl } from '#app/Directives/CyberFilters/control'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import type { Resource } from '#contract/Resources'

declare module '#framework/events' {
  interface Events {
    resourcesChanged: []
  }
}

const newResource = (): Resource => ({
  ResourceIDLong: '',
  Title: '',
  ContentHTML: '',
  StartDate: '',
  EndDate: null,
  ShowInMobileApp: true,
  ShowInWebApp: true,
  SortOrder: 1,
})

/** The form of one resource, in the editor and on the resources page. It starts with a new one. */
export function useResourceForm(onSaved: () => void) {
  const draft = createDraft()
  let isSaving = false

  const form = reactive({
    Resource: newResource(),
    cyberFilterCtrl: {} as CyberFilterControl,
    messagegood: '',
    messagebad: '',
    isComplete: computed((): boolean => {
      const { Title, ContentHTML, StartDate, ShowInMobileApp, ShowInWebApp } = form.Resource
      return !!(Title.trim() && ContentHTML && StartDate) && (ShowInMobileApp || ShowInWebApp)
    }),

    /** Works on a copy, so that a change that is not saved shows nowhere. */
    open(resource = newResource()) {
      Object.assign(form, { Resource: { ...resource }, messagegood: '', messagebad: '' })
      draft.renew()
    },

    async saveResource() {
      if (isSaving || !form.isComplete) return
      isSaving = true
      form.messagegood = form.messagebad = ''
      const resource = { ...form.Resource, CyberFilters: form.cyberFilterCtrl.getRows?.() }
      const reply = await maskedCall(
        'CompanySettings\\SaveResource',
        { resource },
        { draft, quiet: true, onFailure: false, changes: ['resourcesChanged'] },
      )
      isSaving = false
      if (!reply?.success) {
        form.messagebad = reply ? reply.message || 'The resource could not be saved. Please try again.' : unanswered()
        return
      }
      form.messagegood = `“${resource.Title}” has been saved.`
      onSaved()
    },
  })
  return form
}

export type ResourceForm = ReturnType<typeof useResourceForm>
