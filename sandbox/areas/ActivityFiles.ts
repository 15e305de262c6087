/*
 * Takes in files of activities that somebody reports for an organisation, and adds them once they
 * are approved. Submitting stores a file and has its rows checked in the background, which leaves
 * it failed, with notes, or succeeded, with the activities ready. Approval turns those into
 * records, while a failed file can go to support instead. The file record carries all of this
 * state between calls, and an uploader can have only one file in process per organisation.
 */
import '../activities/sampleFiles'
import { activityLayout, addedBefore, checkRows } from '../activities/fileRows'
import { notOnOffer, offerForOthers, originOf } from '../activities/reportRules'
import { activityTypeByID } from '../data/activities'
import {
  activityFiles,
  activityFilesOf,
  isExpired,
  longIDOf,
  newActivityFile,
  summaryOf,
  wholeFile,
  type ActivityFileRecord,
} from '../data/activityFiles'
import { personByID } from '../data/people'
import { inBackground } from '../imports/background'
import { belongsElsewhere } from '../imports/elsewhere'
import { firstErrors, readImport, refusalOf } from '../imports/reader'
import { addRecord, allAtOnce } from '../plans/reckoning'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { actingEmployerID, individual, isStaff, mayManage, realIndividual } from '../server/who'
import { sendMail } from '../shares/mails'
import { inZone } from '../tools/dates'

const notAllowed = 'You may not report activities for others.'
const notFound = 'There is no such activity file.'

/**
 * The organisation defaults to the one the caller acts for; a lookup by id passes the file's own
 * instead.
 */
const mayReport = (call: Call, EmployerID = actingEmployerID(call)) => mayManage(call, EmployerID, 'admin-reporting')
/**
 * Limited to the signed-in uploader, so a colleague's unfinished file does not hold anybody up.
 */
const ownFiles = (call: Call) => activityFilesOf(actingEmployerID(call)).filter((each) => each.UploaderID === call.session.employeeID)
/**
 * A file that the caller may not report for comes back as undefined, just like one that does not
 * exist, and so gets the same refusal.
 */
const fileFor = (call: Call, long: string) =>
  activityFiles.current.find((each) => longIDOf(each) === long && mayReport(call, each.EmployerID))

/** A file that can't be approved stops standing in the way of the next once that has been seen. */
function isInProcess(file: ActivityFileRecord) {
  const isDead = file.Status === 'failed' || isExpired(file)
  // A review alone does not release a file: one that has passed its check stays in process until
  // it is approved or expires.
  return !file.IsApproved && !file.IsWithSupport && !(isDead && file.WasReviewed)
}

/** Why this person can't hand in a file now. */
function obstacle(call: Call, activityTypeID: unknown) {
  if (!mayReport(call)) return notAllowed
  if (!offerForOthers(individual(call)!, activityTypeID)) return notOnOffer
  if (ownFiles(call).some(isInProcess)) return 'Please finish the activity file that you uploaded before.'
}

/**
 * The call must hold a file by now. The extra fields are spread last and so win over the defaults.
 */
const store = (call: Call, activityTypeID: unknown, more: Partial<ActivityFileRecord>) =>
  activityFiles.add({
    ...newActivityFile(realIndividual(call)!, call.files.activityFile!.name, Number(activityTypeID)),
    EmployerID: actingEmployerID(call),
    ...more,
  })

const reportingTypeOf = ({ ByStaff }: ActivityFileRecord) => (ByStaff ? 'KestrovaAdminReported' : 'AdminReported')

/**
 * The mail goes to whoever uploaded the file, also when somebody else with the right approves it.
 */
function tellUploader(file: ActivityFileRecord, subject: string) {
  const link = { text: 'Review Activity File', path: `/add-activity/review/${longIDOf(file)}` }
  sendMail({ to: personByID(file.UploaderID)!.Email!, subject, text: `This is about your file ${file.FileName}.`, link })
}

export const answers: Answers = {
  'AddActivity\\ActivityFilesInProcess': (_, call) =>
    mayReport(call) ? ok({ ActivityFilesInProcess: ownFiles(call).filter(isInProcess).map(summaryOf) }) : refuse(notAllowed),

  async 'AddActivity\\ParseActivityFile'(_, call) {
    if (!mayReport(call)) return refuse(notAllowed)
    const reading = await readImport(call.files.activityFile, activityLayout)
    // The preview is sent along with a refusal too, and nothing is stored.
    return { ...(refusalOf(reading) ?? ok()), payload: reading.preview }
  },

  async 'AddActivity\\SubmitActivityFile'({ activityTypeID, realInd }, call) {
    // A form carries its flags as text.
    const ByStaff = String(realInd) === 'true'
    if (!mayReport(call) || (ByStaff && !isStaff(call))) return refuse(notAllowed)
    const reading = await readImport(call.files.activityFile, activityLayout)
    // Asked only after the file has been read: nothing is awaited between here and storing, so two
    // uploads at the same time cannot both find the way free.
    const reason = obstacle(call, activityTypeID)
    const refusal = reason ? refuse(reason) : refusalOf(reading)
    if (refusal) return refusal

    const file = store(call, activityTypeID, { ByStaff })
    const reporting = { ...offerForOthers(individual(call)!, activityTypeID)!, real: realIndividual(call)!, EmployerID: file.EmployerID }
    // The reply leaves with the id alone; the result lands in the stored file later, and a mail
    // announces it.
    inBackground(() => {
      const { activities, errors } = checkRows(reading.rows, { ...reporting, reportingType: reportingTypeOf(file) })
      // One faulty row fails the whole file, and no activities are kept for it.
      Object.assign(file, errors.length ? { Status: 'failed', ErrorNotes: firstErrors(errors) } : { Status: 'succeeded', activities })
      tellUploader(file, errors.length ? 'Your activity file has errors' : 'Your activity file is ready for your approval')
    })
    return ok({ ActivityFileIDLong: longIDOf(file) })
  },

  'AddActivity\\UploadActivityFileToSupport'({ activityTypeID }, call) {
    const reason = obstacle(call, activityTypeID) ?? (!call.files.activityFile && 'Please choose a file to upload')
    if (reason) return refuse(reason)
    // Nothing reads this file. Being with support keeps it out of the files in process, so the
    // uploader can go on with another.
    store(call, activityTypeID, { Status: 'failed', IsWithSupport: true })
    return ok()
  },

  'AddActivity\\GetActivityFile'({ activityFileIDLong, forReview }, call) {
    if (!mayReport(call)) return refuse(notAllowed)
    const file = activityFileIDLong ? fileFor(call, activityFileIDLong) : ownFiles(call)[0]
    // An unknown id is refused, but having no file at all is an ordinary answer of null.
    if (!file) return activityFileIDLong ? refuse(notFound) : ok({ ActivityFile: null })
    const reason = belongsElsewhere(file.EmployerID, call)
    if (reason) return refuse(reason)
    // A look during the check does not count, or a failure that came afterwards would be cleared
    // away before anybody had seen it.
    if (forReview && file.Status !== 'processing') file.WasReviewed = true
    return ok({ ActivityFile: wholeFile(file) })
  },

  'AddActivity\\ApproveActivityFile'({ activityFileIDLong }, call) {
    const file = fileFor(call, activityFileIDLong)
    if (!file) return refuse(notFound)
    if (file.IsApproved) return refuse('This activity file has already been approved.')
    if (file.Status !== 'succeeded') return refuse('This activity file has not passed its check.')
    if (isExpired(file)) return refuse('This activity file can no longer be approved.')

    // The check at upload may be hours old, and another file with the same activities may have
    // been approved since.
    if (file.activities.some(addedBefore(file.ActivityTypeID))) {
      const reason = 'Another file has added some of these activities meanwhile. Please upload yours again.'
      // As a failed file it can be reviewed out of the way, or already is if it was reviewed
      // before, and the new upload gets through.
      Object.assign(file, { Status: 'failed', ErrorNotes: [reason] })
      return refuse(reason)
    }

    // From here on a second approval is refused, so the activities cannot be added twice.
    file.IsApproved = true
    const type = activityTypeByID(file.ActivityTypeID)!
    const HandedIn = inZone(file.DateAdded, call.tz)
    const origin = { HandedIn, ...originOf(reportingTypeOf(file), file.UploaderID), ActivityFileID: file.ActivityFileID }
    allAtOnce(() => {
      for (const { EmployeeID, when, properties } of file.activities) addRecord(personByID(EmployeeID)!, type, when, properties, origin)
    })
    // The count is filled in afterwards, so the reply below may still be without it.
    inBackground(() => {
      file.AdditionCount = file.activities.length
      tellUploader(file, 'The activities of your file have been added')
    })
    return ok(wholeFile(file))
  },

  'AddActivity\\SendActivityFileToSupport'({ activityFileIDLong }, call) {
    const file = fileFor(call, activityFileIDLong)
    if (!file) return refuse(notFound)
    if (file.Status !== 'failed') return refuse('Only a file with errors can be sent to support.')
    file.IsWithSupport = true
    return ok(wholeFile(file))
  },
}
