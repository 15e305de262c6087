/*
 * Backs the screen for editing an integration, with separate uploads for its logo and icon. The
 * capabilities on offer come from the root data, and `has` compares them with the record's own;
 * `vm` gives one flag for each kind, in the same order. Whether a kind connects directly also
 * decides if a wrong authorization address blocks saving.
 */
import { computed, reactive } from 'vue'
import { useEditor, type Editor } from '#app/Controllers/Workstation/useEditor'
import type { FileManager } from '#app/Utility/records'
import { isAuthorizationAccepted } from '#contract/Catalogues'
import type { CapabilityKind, CatalogueIntegration } from '#contract/Integrations'
import { root } from '#framework/root'

export default function IntegrationItemCtrl() {
  const logoManager = reactive<FileManager>({})
  const iconManager = reactive<FileManager>({})
  const editor: Editor<CatalogueIntegration> = useEditor('Integration', {
    // `has` and `updateCapability` count on this array, so a new record starts with an empty one.
    blank: () => ({ IntegrationTypes: [] }),
    // The address is complained about only while a chosen kind connects directly.
    complaint: ({ Name, Slug, Description }) =>
      (![Name, Slug, Description].every((text) => text?.trim()) && 'An integration needs a name, a slug and a description.') ||
      (integrationHasDirectConnection() && isAddressWrong() && 'The authorization URL is not valid.'),
    // A wrong address whose panel is closed holds nothing back, and isn't stored.
    toServer: (edited, { AuthorizationURL }) => (isAddressWrong() ? { ...edited, AuthorizationURL } : edited),
    files: [
      { manager: logoManager, upload: { kind: 'Integration', into: 'Logo' } },
      { manager: iconManager, upload: { kind: 'Integration', into: 'Icon' } },
    ],
  })

  const kinds = computed(() => root.RootData?.IntegrationTypes ?? [])
  const has = ({ IntegrationTypeID }: CapabilityKind) =>
    !!editor.form.record?.IntegrationTypes.some((each) => each.IntegrationTypeID === IntegrationTypeID)
  const integrationHasDirectConnection = () => kinds.value.some((kind) => kind.AutoConnectable && has(kind))
  // The loaded address is passed along so that an old one that has not been changed is still
  // accepted.
  const isAddressWrong = () => !isAuthorizationAccepted(editor.form.record?.AuthorizationURL, editor.form.loaded?.AuthorizationURL)

  return reactive({
    editor,
    logoManager,
    iconManager,
    kinds,
    vm: computed(() => kinds.value.map(has)),
    isAddressWrong,
    integrationHasDirectConnection,
    integrationHasSFTP: () => kinds.value.some((kind) => kind.IsSFTP && has(kind)),

    // Flips one kind and rebuilds the whole list in the order of `kinds`. With A and C chosen,
    // changing B gives A, B, C, and changing A gives C. The kind must be an object taken from
    // `kinds`, since it is compared by identity.
    updateCapability(changed: CapabilityKind) {
      editor.form.record!.IntegrationTypes = kinds.value.filter((kind) => (kind === changed ? !has(kind) : has(kind)))
    },
  })
}
