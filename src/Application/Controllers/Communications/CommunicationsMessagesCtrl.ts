/*
 * Composes a message as a notification or a text message, sends it to the chosen employees and
 * reports the result. `communication` holds the entries and `vm` the state around them; a change
 * of type clears the recipients and both reports. `Send` works on a copy, so that the entries can
 * be emptied after a success while the confirmation still describes what was sent.
 */
import { computed, reactive, shallowReactive, watch } from 'vue'
import { isSame } from '#app/Services/Forms/changes'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import { asMoment } from '#app/Services/Grid/columnKinds'
import { readonlyGrid } from '#app/Services/Grid/grids'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { isComplete, recipientLists, type Communication } from '#contract/Marketing'
import { formatDate } from '#framework/dates'

/**
 * Leaves out `Type`, so emptying the entries keeps the chosen type and doesn't set off the watcher
 * that clears the reports.
 */
const blank = { Title: '', Message: '', GoToScreen: null, SendAfter: null }

/**
 * For a text message to 3 chosen people with a count of 2 and no date, this gives "Your text
 * message to 2 people is on its way. 1 of those chosen can not be reached then."
 */
function confirmationOf({ Type, SendAfter }: Communication, count: number, chosen: number) {
  const what = `Your ${Type === 'sms' ? 'text message' : 'notification'} to ${count.toLocaleString('en-US')} ${count === 1 ? 'person' : 'people'}`
  const when = SendAfter ? `is scheduled for ${formatDate(SendAfter, 'MMM D, YYYY h:mm a')}` : 'is on its way'
  return `${what} ${when}.${count < chosen ? ` ${chosen - count} of those chosen can not be reached then.` : ''}`
}

export function CommunicationsMessagesCtrl() {
  const communication = reactive<Communication>({ Type: 'mobile', ...blank })
  const vm = shallowReactive({
    selectedUsers: [] as number[],
    hasNoNumbers: false,
    isSending: false,
    messagegood: '',
    messagebad: '',
    /** Counts the successes: as a `key`, it lets the fields forget what was typed. */
    sends: 0,
  })
  const params = { action: recipientLists.mobile }
  const smsParams = { action: recipientLists.sms }
  const draft = createDraft()
  const canSend = computed(() => isComplete(communication) && !vm.isSending)

  const smsSendsGrid = readonlyGrid('CRUD\\SMSSends', [
    { field: 'SendDate', headerName: 'Date', ...asMoment },
    { field: 'FullName', headerName: 'Recipient', minWidth: 140 },
    { field: 'Phone', minWidth: 140 },
    { field: 'Message', minWidth: 220, tooltipField: 'Message' },
    { field: 'Status', width: 110 },
    { field: 'SentBy', headerName: 'Sent By', minWidth: 130 },
  ])

  // Asks for the recipients of text messages with an empty search, just to learn whether there are
  // any.
  const numbers = useLoad('SelectEmployees\\Choosable', {
    params: () => ({ ...smsParams, searchText: '' }),
    mask: false,
    quiet: true,
    show: (ids) => void (vm.hasNoNumbers = !ids.length),
  })

  // Each type has its own list, and nobody may stay chosen who isn't in view.
  watch(
    () => communication.Type,
    (Type) => {
      Object.assign(vm, { selectedUsers: [], messagegood: '', messagebad: '' })
      if (Type === 'sms') void numbers.load()
    },
  )

  // Compared with a blank message of the same type, so switching the type alone doesn't count as
  // an entry.
  keepEntries(() => vm.selectedUsers.length > 0 || !isSame({ ...communication }, { Type: communication.Type, ...blank }))
  return { communication, vm, params, smsParams, canSend, smsSendsGrid, Send }

  async function Send() {
    if (!canSend.value) return
    const employeeIDs = vm.selectedUsers
    vm.messagegood = ''
    // Also clears an earlier complaint when there are recipients.
    vm.messagebad = employeeIDs.length ? '' : 'Nothing was sent. Please choose at least one recipient.'
    if (!employeeIDs.length) return

    // A text message goes without title and target screen, even if they were filled in while the
    // other type was chosen.
    const sent = { ...communication, ...(communication.Type === 'sms' && { Title: '', GoToScreen: null }) }
    vm.isSending = true
    const reply = await maskedCall('Marketing\\SendMessages', { communication: sent, employeeIDs }, { draft, onFailure: false })
    vm.isSending = false
    smsSendsGrid.refresh()
    if (!reply) vm.messagebad = unanswered('Your messages may be on their way. If you send them again unchanged, nobody gets them twice.')
    // After a failure the entries and recipients stay, so that the same message can be sent again.
    if (!reply?.success) return
    Object.assign(communication, blank)
    const messagegood = confirmationOf(sent, reply.payload?.count ?? employeeIDs.length, employeeIDs.length)
    Object.assign(vm, { selectedUsers: [], messagegood, sends: vm.sends + 1 })
  }
}
