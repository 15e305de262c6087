/*
 * Answers requests about uploaded user lists, from the empty template through parsing, submitting
 * and reading to approval or hand-over to support. Submitting stores a record and replies with its
 * ID, while a background job works out the changes and writes Status, errors and the plan onto
 * that same record. Approving applies that stored plan instead of reading the file again, so the
 * record is what joins the two requests. A plan is made against the user list of its moment, and
 * approval therefore tests whether it still fits.
 */
import '../users/sampleFiles'
import type { UploadType } from '#contract/EligibilityFiles'
import { ignoredColumn } from '#contract/FileImport'
import { userLabels, type UserField } from '#contract/ManageUsers'
import { prefsOf } from '../data/eligibility'
import {
  eligibilityFiles,
  eligibilityFilesOf,
  isExpired,
  newEligibilityFile,
  summaryOf,
  wholeFile,
  type EligibilityFileRecord,
} from '../data/eligibilityFiles'
import { personByID } from '../data/people'
import { inBackground } from '../imports/background'
import { templateFile } from '../imports/downloads'
import { belongsElsewhere } from '../imports/elsewhere'
import { firstErrors, readImport, refusalOf } from '../imports/reader'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { actingEmployerID, isAdmin, isStaff, mayManage, realIndividual } from '../server/who'
import { sendMail } from '../shares/mails'
import { noAccess, table } from '../tables/table'
import { applyRoster, planRoster, rosterLayout, stillFits } from '../users/roster'
import { whyBlocked } from '../users/rules'
import { userFields } from '../users/values'

const notFound = 'There is no such eligibility file.'
/**
 * Columns of the template unless allFields is sent. They are field names here and become the
 * readable headings of userLabels when the workbook is built.
 */
const recommended: UserField[] = ['FirstName', 'LastName', 'Email', 'UniqueID', 'FeatureSetName', 'EligibilityStart']

/**
 * An unknown ID and a file of an employer this person may not manage both give undefined, so
 * callers answer both with the same refusal and don't reveal that the file exists.
 */
function fileFor(call: Call, id: unknown) {
  const file = eligibilityFiles.find(id)
  return file && mayManage(call, file.EmployerID) ? file : undefined
}

/** Why this person can't upload a file. */
function obstacle(call: Call) {
  if (!isAdmin(call)) return noAccess
  // Staff get past this test. For other admins a single preference that names an integration is
  // enough to stop uploads.
  const isSynced = !isStaff(call) && prefsOf(actingEmployerID(call)).some((each) => each.IntegrationName)
  // The reason from whyBlocked comes first; the integration is mentioned only if there is none.
  return whyBlocked(call) ?? (isSynced ? 'Your user list is kept by an integration.' : undefined)
}

/**
 * Both the person and the file are asserted to be there, so callers have to make sure of them
 * first. An upload type other than 'replaceUsers' is stored as 'addUpdateUsers', whatever the
 * request said. The fields in more are spread last and win over the defaults.
 */
const store = (call: Call, uploadType: UploadType, more: Partial<EligibilityFileRecord> = {}) =>
  eligibilityFiles.add({
    ...newEligibilityFile(
      realIndividual(call)!,
      call.files.eligibilityFile!.name,
      uploadType === 'replaceUsers' ? uploadType : 'addUpdateUsers',
    ),
    EmployerID: actingEmployerID(call),
    ...more,
  })

/**
 * The person must exist and have an Email, as both are asserted.
 */
function tell(EmployeeID: number, file: EligibilityFileRecord, subject: string) {
  const link = { text: 'Review Eligibility File', path: `/eligibility-upload/review/${file.EligibilityFileID}` }
  sendMail({ to: personByID(EmployeeID)!.Email!, subject, text: `This is about the file ${file.FileName}.`, link })
}

export const answers: Answers = {
  ...table('CRUD\\EligibilityFiles', {
    columns: {
      EligibilityFileID: 'key',
      ...{ FileName: 'text', Uploader: 'text', UploadType: 'text', Status: 'text', DateAdded: 'stamp' },
      ...{ EmployeeAdditions: 'number', EmployeeUpdates: 'number', EmployeeDeactivations: 'number' },
    },
    // Staff may read the list regardless of preferences; for other admins one preference with
    // BlockHistory closes it.
    mayRead: (call) => isStaff(call) || (isAdmin(call) && !prefsOf(actingEmployerID(call)).some((each) => each.BlockHistory)),
    rows: (call) => eligibilityFilesOf(actingEmployerID(call)).map(summaryOf),
  }),

  async 'ManageUsers\\GetEligibilityTemplate'({ allFields }, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    const workbook = await templateFile((allFields ? userFields : recommended).map((field) => userLabels[field]))
    return ok({}, { body: { ...workbook, filename: 'Kestrova-Eligibility-File-Template.xlsx' } })
  },

  async 'ManageUsers\\ParseEligibilityFile'(_, call) {
    const reason = obstacle(call)
    if (reason) return refuse(reason)
    const reading = await readImport(call.files.eligibilityFile, rosterLayout)
    // The payload is set after the refusal is spread, so a refused file still shows its preview
    // and problems as long as there is a preview. Nothing is stored here.
    return { ...(refusalOf(reading) ?? ok()), payload: reading.preview && { ...reading.preview, Errors: reading.problems } }
  },

  async 'ManageUsers\\SubmitEligibilityFile'({ uploadType }, call) {
    const reason = obstacle(call)
    if (reason) return refuse(reason)
    // The file is read anew: this request relies on nothing from an earlier parse.
    const reading = await readImport(call.files.eligibilityFile, rosterLayout)
    const refusal = refusalOf(reading)
    if (refusal) return refusal

    // Names of the columns that were mapped to nothing. Those without a NameInFile drop out, as
    // flatMap flattens the empty array away.
    const ignored = reading.preview!.HeaderCols.filter(({ DisplayName }) => DisplayName === ignoredColumn)
    const file = store(call, uploadType, { IgnoredColumns: ignored.flatMap(({ NameInFile }) => NameInFile || []) })
    // The reply carries just the ID. The outcome reaches the uploader through the record and the
    // mail.
    inBackground(() => {
      // Takes the type from the record, where store has already reduced it to one of two values.
      const { planned, errors, leftOut } = planRoster(reading.rows, file.UploadType, file.EmployerID, personByID(file.UploaderID)!)
      // One error fails the file, while rows left out don't: no errors and three left out still
      // gives 'succeeded'. LacksIDs is true only for a replacement in which no row has a UniqueID
      // or BirthDate. The plan is kept either way, but approval asks for 'succeeded'.
      Object.assign(file, {
        Status: errors.length ? 'failed' : 'succeeded',
        Errors: firstErrors(errors),
        LeftOut: firstErrors(leftOut),
        LacksIDs: uploadType === 'replaceUsers' && !reading.rows.some(({ values }) => values.UniqueID || values.BirthDate),
        planned,
      })
      tell(file.UploaderID, file, errors.length ? 'Your eligibility file has errors' : 'Your eligibility file is ready for your approval')
    })
    return ok({ EligibilityFileID: file.EligibilityFileID })
  },

  'ManageUsers\\UploadEligibilityFileToSupport'({ uploadType }, call) {
    // Checks for an admin but not for an obstacle, so a file can be handed to support even where
    // an integration keeps the list.
    if (!isAdmin(call)) return refuse(noAccess)
    if (!call.files.eligibilityFile) return refuse('Please choose a file to upload')
    // This file is not read or planned. Starting as 'failed' keeps it from being approved.
    store(call, uploadType, { Status: 'failed', IsWithSupport: true })
    return ok()
  },

  'ManageUsers\\GetEligibilityFile'({ eligibilityFileID }, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    // Without an ID this takes the first file of the organization. Having none is then a normal
    // answer with null, whereas an ID that finds nothing is refused.
    const file = eligibilityFileID ? fileFor(call, eligibilityFileID) : eligibilityFilesOf(actingEmployerID(call))[0]
    if (!file) return eligibilityFileID ? refuse(notFound) : ok({ EligibilityFile: null })
    const reason = belongsElsewhere(file.EmployerID, call)
    return reason ? refuse(reason) : ok({ EligibilityFile: wholeFile(file) })
  },

  'ManageUsers\\ApproveEligibilityFile'({ eligibilityFileID }, call) {
    const file = fileFor(call, eligibilityFileID)
    if (!file) return refuse(notFound)
    if (file.IsApproved) return refuse('This eligibility file has already been applied.')
    if (file.Status !== 'succeeded') return refuse('This eligibility file has not passed its check.')
    // Once set, the mark stays and the plan is not compared again. The comparison uses the
    // uploader, as planning did, not the approver.
    file.IsOvertaken ||= !stillFits(file.planned, file.EmployerID, personByID(file.UploaderID)!)
    if (isExpired(file)) return refuse('This file was not applied: its check is no longer up to date.')

    // Set before the plan is applied, so a repeated request is refused above. The loop below also
    // needs it, or it would mark this very file as overtaken.
    file.IsApproved = true
    const approver = realIndividual(call)!
    applyRoster(file.planned, file.EmployerID, approver)
    // Other files that passed their check were planned against the list as it was before this
    // change, so their plans can't be trusted any more.
    for (const other of eligibilityFilesOf(file.EmployerID)) if (other.Status === 'succeeded' && !other.IsApproved) other.IsOvertaken = true
    inBackground(() => {
      // The counts are the lengths of the lists in the plan. The mail goes to the approver, who
      // need not be the uploader.
      const { additions, updates, deactivations } = file.planned
      const counts = { EmployeeAdditions: additions.length, EmployeeUpdates: updates.length, EmployeeDeactivations: deactivations.length }
      Object.assign(file, counts, { IsApplied: true })
      tell(approver.EmployeeID, file, 'Your eligibility file has been applied')
    })
    return ok(wholeFile(file), { UpdateBadgeCount: true })
  },

  'ManageUsers\\SendEligibilityFileToSupport'({ eligibilityFileID }, call) {
    const file = fileFor(call, eligibilityFileID)
    if (!file) return refuse(notFound)
    if (file.Status !== 'failed') return refuse('Only a file with errors can be sent to support.')
    file.IsWithSupport = true
    return ok(wholeFile(file))
  },
}
