/*
 * Joins the survey editor to its timeline of communications, its grid of triggers and the actions
 * beside saving. One `surveyIDLong` from the route serves them all. The actions ask first, then
 * call the server or open another screen. Duplicating, deleting and changes in the grid name
 * `surveysChanged`, on which the timeline refreshes while the triggers are open.
 */
import { reactive } from 'vue'
import { editableGrid } from '#app/Services/Grid/grids'
import { triggerColumns } from '#app/Services/Triggers/columns'
import { useCommunications } from '#app/Services/Triggers/useCommunications'
import { createDraft } from '#app/Services/UIKit/draft'
import { deleteRecord, isRefused } from '#app/Services/UIKit/deleteRecord'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { surveyTriggerValues } from '#contract/Triggers'
import { on } from '#framework/events'
import { useLeave } from '#framework/leave'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { createSurveyEditor, type SurveyEditor } from './editor'
import { openSurveyScreen, routes, titleOf } from './routes'

/** The console's editor of a survey, with all that can be done beside saving. */
export default function EditSurveyCtrl() {
  const ui = service('UI')
  const leave = useLeave()
  const { surveyIDLong = '' } = stateParams<{ surveyIDLong: string }>()
  // Held as long as the screen, so repeated tries of one action share a draft, while the two
  // actions never share one.
  const drafts = { duplicate: createDraft(), triggers: createDraft() }
  const communications = useCommunications('Surveys\\SurveyCommunicationList', () => ({ surveyIDLong }))
  const LoadCommunications = () => void communications.list.load()
  // The timeline's first load hangs on the editor's `onShown`, not on setup.
  const editor: SurveyEditor = createSurveyEditor({ variant: 'web', surveyIDLong, onShown: LoadCommunications })
  const panels = reactive({ showtriggers: false, showfilters: false })
  // Read on demand, because the survey comes from the editor. The `!` makes a loaded survey a
  // precondition of each action that calls this.
  const kind = () => {
    const type = editor.surveySingle!.SurveyType
    return { Type: type.Type, Title: titleOf(type) }
  }
  // The timeline follows the grid's rows.
  on('surveysChanged', () => void (panels.showtriggers && communications.list.refresh()))

  return {
    editor,
    communications,
    panels,
    TriggersGrid: editableGrid('CRUD\\Triggers', triggerColumns(surveyTriggerValues), {
      params: { action: 'browse-survey', SurveyIDLong: surveyIDLong },
      changes: ['surveysChanged'],
      // Built for each new row, which is tied to the survey by `SurveyID`, whereas the grid is
      // browsed by the long ID.
      newRow: () => ({ ObjectName: 'Survey', ObjectID: editor.surveySingle!.SurveyID }),
    }),
    SurveyView,
    DuplicateSurvey,
    DeleteSurvey,
    AdminTriggersSurvey,
  }

  async function SurveyView() {
    const isWanted = await ui.Confirm('Do you want to save your changes first?', 'Save Changes')
    // There are three outcomes: undefined ends the action, a yes goes on only if `store` succeeds,
    // and a no goes on to the revert.
    if (isWanted === undefined || (isWanted && !(await editor.store(true)))) return
    if (!isWanted) editor.revert()
    openSurveyScreen(kind().Type, 'single', { surveyIDLong })
  }

  async function DuplicateSurvey() {
    // Taken before the first question, so wording and route stay the same through all the waits.
    const { Title, Type } = kind()
    if (!(await ui.Confirm(`Are you sure you want to duplicate this ${Title}?`, `Duplicate ${Title}`))) return
    const reply = await maskedCall('Surveys\\SurveyDuplicate', { surveyIDLong }, { draft: drafts.duplicate, changes: ['surveysChanged'] })
    // The second question comes only after a success. The payload is the copy's ID, so the editor
    // opens on the copy and not on this survey.
    if (reply?.success && (await ui.Confirm(`${Title} successfully duplicated. Edit ${Title} now?`, `${Title} Duplicated`)))
      openSurveyScreen(Type, 'edit', { surveyIDLong: reply.payload }, { reload: true })
  }

  async function DeleteSurvey() {
    const { Title, Type } = kind()
    if (!(await ui.Confirm(`Are you sure you want to delete this ${Title}?`, `Delete ${Title}`))) return
    const isGone = await deleteRecord(
      'Surveys\\SurveyDelete',
      { surveyIDLong },
      {
        message: 'Deleting Survey...',
        sorry: `Sorry! There was a problem deleting this ${Title}! `,
        changes: ['surveysChanged'],
        // Finds out by asking for the survey itself: a refusal counts as gone.
        isGone: () => isRefused('Surveys\\SurveySingle', { surveyIDLong }),
      },
    )
    // The list depends on the survey's type. If the deletion isn't confirmed, the editor stays
    // open.
    if (isGone) await leave(routes[Type].list)
  }

  async function AdminTriggersSurvey() {
    const { Title } = kind()
    if (!(await ui.Confirm(`Are you sure you want to run triggers for this ${Title}?`, `${Title} Triggers`))) return
    const reply = await maskedCall('Surveys\\AdminTriggersSurvey', { surveyIDLong }, { draft: drafts.triggers })
    // `RealIndividual` rather than `Individual`: someone acting for a member is told their own
    // address, not the member's.
    const address = root.RootData?.RealIndividual?.Email
    if (reply?.success) ui.ShowAlert(`Your trigger run has been scheduled. You will receive an email at ${address} once it's done`)
  }
}
