/*
 * Holds the form for adding one user and checks it as it is filled in. The chosen group decides
 * the preference, the preference decides which fields are required, and `messages` follows from
 * both and the entries. `NewUserSave` sends the user only when `messages` is empty, then starts a
 * blank form and tells the page through `onAdded`.
 */
import { computed, reactive, watch } from 'vue'
import { prefFor, requiredUnder, userLabels, youngestAge, type NewUser, type UserField } from '#contract/ManageUsers'
import { isSame } from '#app/Services/Forms/changes'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import { validateEmail } from '#contract/emails'
import { dayjs, serverDay } from '#framework/dates'
import type { UsersPage } from './ManageUsersCtrl'

/**
 * The form keeps both dates as `Date` objects or null; `NewUserSave` turns them into the server's
 * days.
 */
type Entries = Omit<NewUser, 'EligibilityStart' | 'BirthDate'> & Record<'EligibilityStart' | 'BirthDate', Date | null>

/**
 * A function, so that each user gets an object and a tag list of its own. It is also the measure
 * of whether anything has been entered.
 */
const blank = (): Entries => ({
  FirstName: '',
  LastName: '',
  Email: '',
  UniqueCompanyID: '',
  UniqueID: '',
  FeatureSetID: null,
  EligibilityStart: null,
  selectedTags: [],
  DependentOfIndividual: null,
  Phone: '',
  BirthDate: null,
  Gender: null,
  Admin: false,
})

const invalidEmail = 'Invalid Email.'

/** The form that adds a user. What it requires follows the preference of the chosen user group. */
export function useNewUser(page: UsersPage, onAdded: () => void) {
  const draft = createDraft()
  const form = reactive({
    addNewUser: false,
    newUser: blank(),
    saveAttempted: false,
    /** Counts the users begun, so that each gets fields that nobody has left yet. */
    round: 0,
    addSuccessMsg: '',
    addErrorMsg: '',
  })
  // Worked out once, when the form is set up. If `youngestAge` were 18, a form opened on 10 June
  // 2030 would accept birth dates up to and including 10 June 2012.
  const latestBirthDate = serverDay(dayjs().subtract(youngestAge, 'year'))
  // Where the page shows no choice of groups, the first active one applies. Until the data has
  // arrived there is none.
  const groupID = computed(() => (page.data?.ShowFeats ? form.newUser.FeatureSetID : page.data?.FeatureSetsActive[0]?.FeatureSetID))
  const ActiveEligibilityPref = computed(() => prefFor(page.data?.EligibilityPrefs ?? [], groupID.value))
  const required = computed(() => {
    const { DependentOfIndividual, UniqueID } = form.newUser
    return requiredUnder(ActiveEligibilityPref.value, { isRelative: !!DependentOfIndividual, UniqueID })
  })

  /** The invalid fields. A date that can't be read has the empty message: its field says what is wrong. */
  const messages = computed(() => {
    // The rules name the group `FeatureSetName`, while the form holds its id, so the id is entered
    // under that name for the check.
    const entered: Partial<Record<UserField, unknown>> = { ...form.newUser, FeatureSetName: groupID.value }
    const found: Partial<Record<UserField, string>> = {}
    // Only fields that the rules mention are checked. One that is optional may stay empty, but if
    // filled in it has to be valid too.
    for (const field of Object.keys(required.value) as UserField[]) {
      const value = entered[field]
      // Emptiness comes first, so null and mere spaces never reach the checks of format and age.
      if (!String(value ?? '').trim()) {
        if (required.value[field]) found[field] = field === 'Email' ? invalidEmail : `${userLabels[field]} is required.`
      } else if (value instanceof Date && !dayjs(value).isValid()) found[field] = ''
      else if (field === 'Email' && !validateEmail(String(value).trim())) found[field] = invalidEmail
      else if (field === 'BirthDate' && serverDay(value as Date) > latestBirthDate)
        found[field] = `Users must be at least ${youngestAge} years old.`
    }
    return found
  })

  keepEntries(() => !isSame(form.newUser, blank()))
  // A list can't show a company ID that it lacks.
  watch(ActiveEligibilityPref, (pref) => {
    if (pref?.RequirePayrollUniqueCompanyID && !page.data!.CompanyCodes.includes(form.newUser.UniqueCompanyID ?? ''))
      form.newUser.UniqueCompanyID = ''
  })

  return Object.assign(form, {
    latestBirthDate,
    rules: reactive({ ActiveEligibilityPref, required, messages }),
    NewUserSave,
    cancelNewUser,
  })

  /** `isReadable` asks the fields that check their own text. */
  async function NewUserSave(isReadable: () => boolean) {
    form.saveAttempted = true
    // Counts the keys and not the texts, so a date with the empty message also stops the save.
    if (Object.keys(messages.value).length || !isReadable()) return
    const { EligibilityStart, BirthDate } = form.newUser
    const newUser = { ...form.newUser, EligibilityStart: serverDay(EligibilityStart), BirthDate: BirthDate && serverDay(BirthDate) }
    // A refused or unanswered save leaves the draft as it is, so the next try goes out under the
    // same one.
    const reply = await maskedCall('ManageUsers\\AddUser', { newUser }, { draft, quiet: true, onFailure: false, findOut: onAdded })
    form.addSuccessMsg = reply?.success ? (reply.message ?? '') : ''
    form.addErrorMsg = reply?.success ? '' : (reply?.message ?? unanswered())
    if (!reply?.success) return
    // Keeps the form open and its success message in place, ready for the next user;
    // `cancelNewUser` also closes it and clears both messages.
    startAnew()
    onAdded()
  }

  function cancelNewUser() {
    startAnew()
    Object.assign(form, { addNewUser: false, addSuccessMsg: '', addErrorMsg: '' })
  }

  function startAnew() {
    draft.renew()
    // Everything is replaced in one go: the entries are blank again, `saveAttempted` no longer
    // applies, and the new `round` marks the fields as untouched.
    Object.assign(form, { newUser: blank(), saveAttempted: false, round: form.round + 1 })
  }
}
