/*
 * Fills one form from two sources and saves it in two steps. The list of user groups hands its
 * result to `form.receive` together with the organisation from the root data, so the form has no
 * record until that load has been shown. A save first checks the type of a new image, then sends
 * the groups, and last, for staff, the organisation with its notes and header. The second step
 * therefore runs only once the first has succeeded.
 */
import { reactive, type Ref } from 'vue'
import { NotSaved, saveStep } from '#app/Services/Forms/steps'
import { useForm } from '#app/Services/Forms/useForm'
import { onContext } from '#app/Services/Menu/onContext'
import { readOrganization } from '#app/Services/Menu/readOrganization'
import { renewContextAtReturn } from '#app/Services/Menu/renewContextAtReturn'
import { menuKey } from '#app/Services/Portal/context'
import type { FileManager } from '#app/Utility/records'
import type { FeatureSet, Organization } from '#contract/Menu'
import { fromWhen } from '#framework/fromWhen'
import { service } from '#framework/modules'
import { root } from '#framework/root'

export const wrongImageType = 'Invalid logo file type provided'

/** What each user group calls a member; for staff also its welcome e-mail, and the organisation's notes and e-mail header. */
export default function CommOrgPrefsCustomizationCtrl() {
  const FeatureSets = service('FeatureSets')
  const emailHeader = reactive<FileManager>({})
  const list = FeatureSets.useLoad({
    mask: false,
    quiet: true,
    show: (allFeatureSets) => form.receive({ allFeatureSets, org: root.RootData!.Organization! }),
  })
  // `form` is declared further down, so it may be read here only inside a callback that runs
  // later.
  const wasEdited: Readonly<Ref<boolean>> = fromWhen(() => form.hasChanges)

  const form = useForm<{ allFeatureSets: FeatureSet[]; org: Organization }>({
    files: [{ manager: emailHeader }],
    isComplete: () => wasEdited.value,
    // `FeatureSets` reads the groups itself.
    read: async (loaded) => (root.ShowKestrovaAdminTools ? { ...loaded, org: (await readOrganization())! } : undefined),
    async save({ allFeatureSets, org }, { loaded }) {
      const { newFile } = emailHeader
      // This has to come before the first request, so that a refused image leaves nothing half
      // saved. While the constants are not loaded, the chain gives undefined and a new file is
      // refused too.
      if (newFile && !root.RootData?.Constants?.Organization.AcceptableImageTypes.includes(newFile.type)) throw new NotSaved(wrongImageType)
      const saved = await FeatureSets.save(allFeatureSets, loaded.allFeatureSets, { refused: 'Save failed. Please try again later.' })
      return { allFeatureSets: saved, org: root.ShowKestrovaAdminTools ? await SaveCommunicationCustomizations(org) : org }
    },
    reload: () => service('Menu').get(menuKey(), { aside: true }),
  })

  renewContextAtReturn()
  // A save loads the context too, and is not to mask the form again.
  onContext(() => void (form.record ? list.refresh() : list.load()))
  return { form, list, emailHeader }

  async function SaveCommunicationCustomizations(org: Organization) {
    const newEmailHeader = emailHeader.newFile
    // With a new file the organisation travels as JSON text beside it; without one it goes as a
    // plain object.
    const { EmailHeaderPath } = await saveStep(
      'Communication\\CustomizationUpdate',
      newEmailHeader ? { org: JSON.stringify(org), newEmailHeader, unifyapifileupload: true } : { org },
      { savedSoFar: 'The settings of the user groups are saved, but not yet the login notes and the email header.' },
    )
    // A reply without a path keeps the one known so far.
    return { ...org, EmailHeaderPath: EmailHeaderPath ?? org.EmailHeaderPath }
  }
}
