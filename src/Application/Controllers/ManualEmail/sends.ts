/*
 * Keeps the grid of a mail's sends together with the form that adds new ones. An organisation is
 * chosen first, which sets the parameters for listing its members; then come the recipients and
 * the time, and saveNewSends posts them all. The draft goes with each such request and is renewed
 * when the organisation is given up. What is still lacking is worked out in notices from the same
 * state.
 */
import { computed, shallowReactive } from 'vue'
import { asKey } from '#app/Services/Grid/columnKinds'
import { editableGrid } from '#app/Services/Grid/grids'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import { refreshOrgs } from '#app/Services/Portal/people'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import { niceList } from '#app/Utility/lists'
import type { PayloadOf } from '#contract/endpoints'
import { choosingRecipients } from '#contract/ManualEmail'
import type { MemberListParams } from '#contract/Pickers'
import { service } from '#framework/modules'
import { SendTimeEditor, writtenTime } from './SendTimeEditor'

type Org = ReturnType<typeof refreshOrgs>[number]

const asCentralTime = { minWidth: 170, filter: 'date', valueFormatter: ({ value }: { value: unknown }) => writtenTime(value) }

/**
 * With added 1 and six left out it reads "1 send was added. No mail reaches 6 people by then."; up
 * to five are named.
 */
function outcomeOf({ added, leftOut }: PayloadOf<'Workstation\\AddManualEmailSends'>) {
  const who = leftOut.length > 5 ? `${leftOut.length} people` : niceList(leftOut)
  return `${added === 1 ? '1 send was' : `${added} sends were`} added.${leftOut.length ? ` No mail reaches ${who} by then.` : ''}`
}

/** The sends of a saved mail. Who is chosen stands apart from its record, so that a save leaves the choice alone. */
export function useSends(ManualEmailID: number, isUnsaved: () => boolean) {
  const draft = createDraft()
  const sendsGrid = editableGrid(
    'CRUD\\ManualEmailSends',
    [
      { field: 'ManualEmailSendID', headerName: 'ID', ...asKey, hide: true },
      { field: 'FullName', headerName: 'Name', editable: false, minWidth: 140 },
      { field: 'SendAfter', headerName: 'Send After (CST)', ...asCentralTime, cellEditor: 'sendTimeEditor' },
      {
        field: 'DateSent',
        headerName: 'Sent (CST)',
        editable: false,
        ...asCentralTime,
        // Must follow the spread, whose own valueFormatter would otherwise replace this one.
        valueFormatter: ({ value, data }) => (data.IsMissed ? 'Not sent' : writtenTime(value)),
      },
      { field: 'EmployeeID', headerName: 'Member ID', filter: 'number' },
      { field: 'Email', editable: false, minWidth: 220 },
    ],
    {
      params: { ManualEmailID },
      // A row added in the grid belongs to this mail from the start.
      newRow: () => ({ ManualEmailID }),
      components: { sendTimeEditor: SendTimeEditor },
      changes: ['workstationChanged'],
      noRowsMessage: 'This mail has no sends yet.',
    },
  )

  // Only the top level is reactive: Invitees has to be replaced, as a push into it would not
  // update notices.
  const sends = shallowReactive({
    sendsGrid,
    org: null as Org | null,
    params: { action: '' } as MemberListParams,
    Invitees: [] as number[],
    SendAfter: null as string | null,
    searchOrgs: async (text: string) => refreshOrgs(text),

    // Called without an organisation it changes nothing, and the former choice stays.
    LoadInds(org?: Org | null) {
      if (org) Object.assign(sends, { org, params: { action: choosingRecipients, orgID: org.EmployerID } })
    },

    selectNewOrg() {
      Object.assign(sends, { org: null, params: { action: '' }, Invitees: [] })
      draft.renew()
    },

    // Needs an organisation and a SendAfter, which the assertions below take for granted.
    async saveNewSends(): Promise<void> {
      const reply = await maskedCall(
        'Workstation\\AddManualEmailSends',
        { ManualEmailID, orgID: sends.params.orgID!, Invitees: sends.Invitees, SendAfter: sends.SendAfter! },
        { draft, changes: ['workstationChanged'], findOut: sendsGrid.refresh, onFailure: unanswered('Please look under View Sends.') },
      )
      // AlreadyDone empties the choice too, so that the same people are not sent in again; the
      // organisation and the time stay for a next round.
      if (reply?.success || reply?.AlreadyDone) sends.Invitees = []
      if (!reply?.success) return
      sendsGrid.refresh()
      service('UI').ShowAlert(outcomeOf(reply.payload!), 'Sends')
    },
  })

  keepEntries(() => sends.Invitees.length > 0)

  /** What keeps "Add New Send(s)" waiting. */
  const notices = computed(() =>
    [
      !sends.SendAfter && 'Send After Date is not set.',
      !sends.Invitees.length && 'Please select at least one user.',
      isUnsaved() && 'Please save the subject and the text first.',
    ].filter((notice) => notice !== false),
  )

  // Added last, since it reads sends. shallowReactive does not unwrap refs, so readers get the
  // computed itself.
  return Object.assign(sends, { notices })
}
