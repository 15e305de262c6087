import { useForm } from '#app/Services/Forms/useForm'
import { onContext } from '#app/Services/Menu/onContext'
import type { FeatureSet } from '#contract/Menu'
import { on } from '#framework/events'
import { service } from '#framework/modules'

/** For each user group: its sign-in page, its invitation code, and whether new members confirm their address. */
export default function CompanyLoginSettingsCtrl() {
  const FeatureSets = service('FeatureSets')
  const list = FeatureSets.useLoad({ show: (allFeatureSets) => form.receive({ allFeatureSets }) })
  const form = useForm<{ allFeatureSets: FeatureSet[] }>({
    needsChange: true,
    read: false,
    save: async ({ allFeatureSets }, { loaded }) => ({ allFeatureSets: await FeatureSets.save(allFeatureSets, loaded.allFeatureSets) }),
  })
  on('featureSetsChanged', list.refresh)
  onContext(() => void list.load())
  return { form, list }
}
