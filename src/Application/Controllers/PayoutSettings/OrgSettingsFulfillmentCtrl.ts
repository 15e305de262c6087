/*
 * Holds the state and commands for paying out an organisation's rewards and provides them to the
 * components below. Writes go through forms made by usePayoutForm or through send; both report by
 * way of succeed and tell, so one pair of messages serves the whole screen. A successful write
 * raises writes, which closes the open editors. Editors therefore register with holdChanges, and
 * mayCloseOthers asks before changes in them would be lost.
 */
import { computed, inject, onScopeDispose, provide, shallowReactive, watch } from 'vue'
import { NotSaved, readStep, saveStep } from '#app/Services/Forms/steps'
import { useForm, type FormOptions } from '#app/Services/Forms/useForm'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { menuKey } from '#app/Services/Portal/context'
import { asText } from '#app/Services/UIKit/asText'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall, unanswered, type CallOptions } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { uniqueArray } from '#app/Utility/lists'
import type { EndpointName, ParamsOf } from '#contract/endpoints'
import {
  unfilledField,
  type CustomerFulfillmentPref,
  type CustomerPref,
  type EditedFulfillment,
  type FulfillmentData,
} from '#contract/Fulfillment'
import type { FeatureSet } from '#contract/Menu'
import { on } from '#framework/events'
import { onReturn } from '#framework/lifetime'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import type { Split } from '../RewardSettings/split'
import { defaultSharesOf } from './defaults'
import { groupNameOf, titleOf } from './wording'

interface Recipients {
  To?: string | null
  CC?: string | null
  /** The settings that they belong to, which are saved whole. */
  pref: CustomerPref
}

const key = Symbol('fulfillment')
/**
 * Passed with every write here. The event name has to be the one that settings.load listens to, or
 * the screen would keep showing the old data.
 */
const write = { changes: ['payoutsChanged'] } satisfies CallOptions

/**
 * Adds the filters as a plain list of ids: filters for activity types 4 and 9 give [4, 9], no
 * filters give an empty list.
 */
export const editedFulfillmentOf = (pref: CustomerFulfillmentPref): EditedFulfillment => ({
  ...pref,
  FilteredActivityTypeIDS: pref.CustomerFulfillmentFilters.map((each) => each.ActivityTypeID),
})

const recipientsOf = ({ CurrentOrFutureCustomerPref: pref }: CustomerFulfillmentPref): Recipients => ({
  To: pref.DisbursementRecipientTo,
  CC: pref.DisbursementRecipientCC,
  pref,
})

/**
 * Fetches all settings anew and picks one fulfilment by its id. A missing one throws, because
 * undefined is what the forms use for a record that has nothing to read yet.
 */
async function readPref(id: number) {
  const { data } = await readStep('CompanySettings\\Fulfillment\\GetSettings', {})
  const pref = data.CustomerFulfillmentPrefs.find((each) => each.CustomerFulfillmentPrefID === id)
  if (pref) return pref
  throw new NotSaved('This fulfillment no longer exists.')
}

/** In the order in which the groups first appear. */
const byUserGroup = (prefs: CustomerFulfillmentPref[]) =>
  uniqueArray(prefs.map((each) => each.FeatureSetID)).map((id) => prefs.filter((each) => each.FeatureSetID === id))

export type FulfillmentScreen = ReturnType<typeof OrgSettingsFulfillmentCtrl>

/** For the parts of the fulfilment settings. */
export const useFulfillmentScreen = () => inject<FulfillmentScreen>(key)!

/** How the organisation's rewards are paid out. Each write loads it anew, also one whose reply was lost. */
export function OrgSettingsFulfillmentCtrl() {
  // Only the top-level fields are tracked, so nested values have to be replaced, not changed in
  // place.
  const state = shallowReactive({
    data: undefined as FulfillmentData | undefined,
    DeliveryMethodsDict: {} as Record<string, string>,
    messagegood: '',
    messagebad: '',
    /** Counts the successful writes: as a `key`, it closes the editors that the parts hold. */
    writes: 0,
    /** The fulfilment whose recipients form is open. */
    editingUserForm: undefined as CustomerFulfillmentPref | undefined,
    /** By CustomerFulfillmentPrefID: its complete schedule shows. */
    renderGrid: {} as Record<number, boolean>,
  })
  /** They tell whether an editor holds changes. */
  const editors = new Set<() => boolean>()
  // Lays the reply's fields over state by name; a reply field called like one of the screen's own
  // would overwrite it.
  const settings = useLoad('CompanySettings\\Fulfillment\\GetSettings', { mask: false, show: (loaded) => Object.assign(state, loaded) })
  on('payoutsChanged', settings.load)
  void settings.load()
  onReturn(settings.load)

  const editUserPref = usePayoutForm<Recipients>({
    isComplete: ({ To }) => !!To?.trim(),
    // Relies on toggleUserForm, which sets editingUserForm before it opens this form with a
    // record.
    read: async () => recipientsOf(await readPref(state.editingUserForm!.CustomerFulfillmentPrefID)),
    save: saveUserPref,
    confirmation: () => 'The recipients have been saved.',
  })

  // A plain object, so groups stays a ref, and script code reads it through groups.value.
  const screen = {
    state,
    settings,
    groups: computed(() => byUserGroup(state.data?.CustomerFulfillmentPrefs ?? [])),
    editUserPref,
    toggleUserForm,
    // Builds a new object, since state would not notice a change inside the old one: {5: true}
    // becomes {5: false} for id 5, and an id not yet listed becomes true.
    showGrid: (id: number) => void (state.renderGrid = { ...state.renderGrid, [id]: !state.renderGrid[id] }),
    useFulfillmentForm,
    holdChanges,
    saveDefaults,
    scheduleDisbursementRun,
    fixEmployeePaymentPrefs,
    moveAllFulfillmentPrefsToUserGroup,
    generateTestFile: (customerPayrollPrefID: number) =>
      service('UnifyAPI').RequestDownload('CompanySettings\\Fulfillment\\GenerateTestFile', { customerPayrollPrefID }),
  }
  provide(key, screen)
  return screen

  // Without an argument it clears both messages; with one, the refusal takes the place of an
  // earlier success.
  function tell(messagebad = '') {
    Object.assign(state, { messagegood: '', messagebad })
  }

  function succeed(messagegood: string) {
    // The new count closes the editors keyed by it, and the recipients form is closed along with
    // them, whichever write succeeded.
    Object.assign(state, { messagegood, messagebad: '', writes: state.writes + 1, editingUserForm: undefined })
    editUserPref.open()
  }

  /** In the set-up of an editor, since a write from elsewhere closes it. */
  function holdChanges(isEdited: () => boolean) {
    editors.add(isEdited)
    // Needs an active scope, hence the call in set-up. Without the removal, an editor already gone
    // could still raise the question.
    onScopeDispose(() => editors.delete(isEdited))
  }

  /** Asks before a write if an editor other than its own holds changes. */
  async function mayCloseOthers(own?: () => boolean) {
    const lasts = noteContext()
    // The caller's own editor is left out by comparing functions, so own must be the very function
    // given to holdChanges. With changes only in that editor nothing is asked; with changes in a
    // second one the question comes.
    const losesChanges = [...editors].some((isEdited) => isEdited !== own && isEdited())
    // The question counts as answered with yes once somebody else has signed in.
    return !losesChanges || ((await navigation.mayLoseEntries()) && lasts())
  }

  /** A form whose outcome stands at the top of the screen. */
  function usePayoutForm<Row extends object>(options: FormOptions<Row>) {
    // One function serves both as the registration and as own below; a second arrow with the same
    // body would make the form ask about its own changes.
    const isEdited = () => form.hasChanges
    const form = useForm<Row>({
      ...options,
      async read(loaded) {
        if (await mayCloseOthers(isEdited)) return options.read ? options.read(loaded) : undefined
        // A no has to throw, since returning undefined is the normal result for a form without
        // anything to read.
        throw new NotSaved('')
      },
      onSaved: () => succeed(form.messagegood),
    })
    holdChanges(isEdited)
    // A starting save clears the old messages, and a refusal replaces them. When saving ends
    // without a refusal nothing is told, so the text from succeed is not wiped out.
    watch([() => form.isSaving, () => form.messagebad], ([isSaving, why]) => (isSaving || why) && tell(why))
    return form
  }

  function useFulfillmentForm() {
    return usePayoutForm<EditedFulfillment>({
      // Null is a valid user group, as groupNameOf(null) shows, so only undefined counts as not
      // chosen yet.
      isComplete: (editPref) => editPref.FeatureSetID !== undefined && !unfilledField(editPref),
      // A record without an id is new, and there is nothing to read for it.
      read: async ({ CustomerFulfillmentPrefID: id }) => (id ? editedFulfillmentOf(await readPref(id)) : undefined),
      save: async function saveFulfillmentSetting(fulfillment, { draft }) {
        await saveStep('CompanySettings\\Fulfillment\\SaveFulfillmentSetting', { fulfillment }, { ...write, draft })
      },
      confirmation: () => 'The fulfillment has been saved.',
      reload: renewChoices,
    })
  }

  /** The root data says whether the member acted for may choose how to be paid. */
  function renewChoices() {
    void service('Menu').get(menuKey())
  }

  function toggleUserForm(pref: CustomerFulfillmentPref, isOpen: boolean) {
    // Set before the form opens, because the form's read takes the id from here.
    state.editingUserForm = isOpen ? pref : undefined
    editUserPref.open(isOpen ? recipientsOf(pref) : undefined)
  }

  async function saveUserPref({ To, CC, pref }: Recipients) {
    // The two edited fields come last so that they win over the old ones in pref; the other
    // settings go back as they were.
    const customerPref = { ...pref, DisbursementRecipientTo: To, DisbursementRecipientCC: CC }
    await saveStep('CompanySettings\\Fulfillment\\SaveUserPref', { customerPref }, write)
  }

  async function send<Name extends EndpointName>(endpoint: Name, params: ParamsOf<Name>, whereToLook?: string) {
    tell()
    const reply = await maskedCall(endpoint, params, { ...write, draft: createDraft(), quiet: true, onFailure: false })
    // Three outcomes: a success shows its message or a general one, a refusal likewise, and no
    // reply at all gets the text from unanswered, since the write may have gone through.
    if (reply?.success) succeed(reply.message || 'Your changes have been saved.')
    else tell(reply ? reply.message || 'That did not work. Please try again later.' : unanswered(whereToLook))
  }

  async function command<Name extends EndpointName>(title: string, question: string, endpoint: Name, params: ParamsOf<Name>) {
    // First the question about unsaved changes, then the confirmation. A no to either ends the
    // command before anything is sent.
    if ((await mayCloseOthers()) && (await service('UI').Confirm(asText(question), title)))
      await send(endpoint, params, 'Please look at the settings below before you try again.')
  }

  async function saveDefaults(featureSetID: number | null, split: Split, isEdited: () => boolean) {
    // The defaults are sent without a confirmation. The caller passes the function it registered,
    // so its own changes raise no question.
    if (await mayCloseOthers(isEdited))
      await send('CompanySettings\\Fulfillment\\SaveDefaults', { featureSetID, shares: defaultSharesOf(split) })
  }

  function scheduleDisbursementRun(pref: CustomerFulfillmentPref) {
    // Names the second condition only for direct deposit, where the question then speaks of users
    // with a balance and an open bank account.
    const account = pref.FulfillmentType?.IsDirectDepositType ? ' and an open bank account' : ''
    return command(
      'Run Disbursement',
      `Every user of ${groupNameOf(pref.FeatureSetID)} with a balance on ${titleOf(pref)}${account} will be paid now. Do you want to continue?`,
      'CompanySettings\\Fulfillment\\ScheduleDisbursementRun',
      { customerFulfillmentPrefID: pref.CustomerFulfillmentPrefID },
    )
  }

  function fixEmployeePaymentPrefs(onlyOrphaned: boolean, featureSetID: number | null) {
    // Needs loaded settings. The counts are keyed by user group, with null kept under 0: group 7
    // reads entry 7, null reads entry 0.
    const count = state.data!.OrphanedEmployeePaymentPrefCounts[featureSetID ?? 0]
    const group = groupNameOf(featureSetID)
    const whom = onlyOrphaned ? `The users of ${group} with orphaned prefs (${count})` : `All users of ${group}`
    // One endpoint does both jobs; onlyOrphaned picks the wording and is sent along to set the
    // scope.
    return command(
      onlyOrphaned ? 'Fix Problematic Employee Payment Prefs' : 'End All Employee Payment Prefs',
      `${whom} will get the default split in place of their own. Their balances stay. Do you want to continue?`,
      'CompanySettings\\Fulfillment\\FixEmployeePaymentPrefs',
      { onlyOrphaned, featureSetID },
    )
  }

  async function moveAllFulfillmentPrefsToUserGroup({ FeatureSetID, Name }: FeatureSet) {
    await command(
      'Move All Fulfillment Prefs',
      `All fulfillments will serve the users of ${Name} alone. Other users of ${groupNameOf(null)} will have none until you add some for their group. Do you want to continue?`,
      'CompanySettings\\Fulfillment\\MoveAllFulfillmentPrefsToUserGroup',
      { featureSetID: FeatureSetID },
    )
    // Comes after the awaited command, so that the root data are not read before the write has
    // been answered.
    renewChoices()
  }
}
