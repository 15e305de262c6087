/*
 * Edits the organisation taken from the root data and saves it together with a newly picked logo.
 * The form runs the reading, saving and reloading, and shares the logo's file state through files.
 * The support settings receive the same form, because their messages are written into its notices.
 */
import { reactive } from 'vue'
import { NotSaved, saveStep } from '#app/Services/Forms/steps'
import { useForm } from '#app/Services/Forms/useForm'
import { menuKey } from '#app/Services/Portal/context'
import { readOrganization } from '#app/Services/Menu/readOrganization'
import { renewContextAtReturn } from '#app/Services/Menu/renewContextAtReturn'
import type { FileManager } from '#app/Utility/records'
import type { Organization } from '#contract/Menu'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { useSupportSettings } from './useSupportSettings'

/** The organisation's name, logo and website. */
export default function CompanyProfileCtrl() {
  const logo = reactive<FileManager>({})
  const form = useForm<Organization>({
    source: () => root.RootData?.Organization,
    needsChange: true,
    read: readOrganization,
    files: [{ manager: logo }],
    save(organization) {
      const { newFile } = logo
      // While the constants are not loaded the optional chain yields undefined, so a new file is
      // refused then too.
      if (newFile && !root.RootData?.Constants?.Organization.AcceptableImageTypes.includes(newFile.type))
        throw new NotSaved('Invalid logo file type provided')
      // Spreading an undefined newFile adds nothing, so without a new logo just the organisation
      // is sent.
      return saveStep('CompanySettings\\Profile\\SaveOrganization', {
        organization,
        ...(newFile && { unifyapifileupload: true, LargeLogoPathNew: newFile }),
      })
    },
    reload: () => service('Menu').get(menuKey(), { aside: true }),
  })
  renewContextAtReturn()
  return { form, logo, support: useSupportSettings('CompanySettings', form) }
}
