/*
 * Backs the screen for editing an app or device. Its texts are wrapped in lists on the way into
 * the form and turned back into bare items on the way out. The tick for a parent service lives in
 * `data.secondary`, beside the record, so it is set after loading and applied again in `toServer`.
 */
import { computed, reactive, watch } from 'vue'
import { useEditor, type Editor } from '#app/Controllers/Workstation/useEditor'
import { choicesAmong, choicesOf } from '#app/Services/Forms/choices'
import { menuKey } from '#app/Services/Portal/context'
import type { FileManager } from '#app/Utility/records'
import { defaultIntegrations, type AppDevice } from '#contract/Catalogues'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { withItems, withLists } from './serviceTexts'

export default function AppDeviceItemCtrl() {
  const fileManager = reactive<FileManager>({})
  const data = reactive({ secondary: false })
  const hasLogo = ({ Logo }: AppDevice) => !!Logo?.trim() || !!fileManager.newFile
  const editor: Editor<AppDevice> = useEditor('AppDevice', {
    toForm: withLists,
    // With the tick off, a parent that was there on loading is removed: loaded 5 gives null. If
    // none was loaded, the stored value is kept, so a 7 set in the meantime stays 7.
    toServer(edited, stored) {
      // Without the tick no parent is stored, unless a colleague has just set one.
      const hidden = editor.form.loaded?.ParentServiceID ? null : stored.ParentServiceID
      return withItems(data.secondary ? edited : { ...edited, ParentServiceID: hidden })
    },
    // The name is checked first, so only one complaint shows at a time. A newly picked file counts
    // as a logo before it is uploaded.
    complaint: (device) => (!device.Name?.trim() && 'A device needs a name.') || (!hasLogo(device) && 'A device needs a logo.'),
    files: [{ manager: fileManager, upload: { kind: 'TandrelService', into: 'Logo' } }],
    reload: () => service('Menu').get(menuKey()),
  })
  // The tick follows the loaded record, not the edited one, so choosing another parent in the form
  // doesn't move it.
  watch(
    () => editor.form.loaded,
    (stored) => (data.secondary = !!stored?.ParentServiceID),
  )

  // A device can't be its own parent.
  const others = computed(() => root.RootData?.TandrelServices?.filter(({ ID }) => ID !== editor.form.record?.ID))

  return reactive({
    editor,
    fileManager,
    data,
    hasLogo,
    parents: computed(() => choicesOf(others.value, 'ID', 'Name')),
    defaultIntegrationOptions: computed(() => choicesAmong(['none', 'self', ...(editor.form.record?.IsAggregator ? [] : ['Validic'])])),
    shows: computed(() => textsOffered(editor.form.record ?? {})),

    /** An aggregator isn't connected through another. */
    setDefaultIntegrationOptions() {
      const device = editor.form.record!
      // Aggregators aren't offered 'Validic', so a value chosen earlier is emptied on each
      // platform instead of staying outside the choices.
      for (const platform of defaultIntegrations) if (device.IsAggregator && device[platform] === 'Validic') device[platform] = null
    },
  })
}

/**
 * Decides which texts the form offers. A device named Samsung Health with no flags set gets the
 * Android synced text but no Android instructions; those also need it to be an aggregator or to
 * connect on Android.
 */
function textsOffered({ Name, IsAggregator, CanConnectGF, CanConnectSH, CanConnectAH }: Partial<AppDevice>) {
  const onAndroid = CanConnectGF || CanConnectSH || Name === 'Google Fit'
  return {
    InstructionsHTMLAndroid: onAndroid || (IsAggregator && Name === 'Samsung Health'),
    InstructionsHTMLiOS: CanConnectAH || (IsAggregator && Name === 'Apple Health'),
    SyncedHTMLAndroid: onAndroid || Name === 'Samsung Health',
    SyncedHTMLiOS: CanConnectAH || Name === 'Apple Health',
  }
}
