/*
 * Follows uploaded activity files from the check of their rows to approval, and tests who may
 * touch them and when a file stops blocking the next. Each upload goes through handIn, which also
 * finishes the background check, so the tests see its result at once. What approval has added is
 * read back from the activity records.
 */
import { beforeEach, expect, test } from 'vitest'
import { activityFiles } from '../data/activityFiles'
import { allRecords } from '../data/activityRecords'
import { personByEmail } from '../data/people'
import { finishBackgroundWork } from '../imports/background'
import { dropRecord } from '../plans/reckoning'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { mails } from '../shares/mails'
import { day, moment } from '../tools/dates'

beforeEach(resetAll)

/**
 * The employee ID is left empty, as the address alone identifies the person; yesterday, 30 minutes
 * and 2 miles pass every check.
 */
const good = `ada.winter@example.com,,${day(-1)},30,2`

/**
 * The content travels in the call's files, and the empty Blob only fills the parameter. Without
 * finishBackgroundWork the file would still be processing when a test looks at it or approves it.
 */
async function handIn(rows: string[], who = 'admin', realInd = false) {
  const data = Buffer.from(['Email,Employee ID,Date,Minutes,Miles', ...rows].join('\n'))
  const call = { ...callOf(who), files: { activityFile: { name: 'walks.csv', type: '', data } } }
  const reply = await ask(call, 'AddActivity\\SubmitActivityFile', {
    activityFile: new Blob(),
    unifyapifileupload: true,
    activityTypeID: 2,
    realInd,
  })
  finishBackgroundWork()
  return { ...reply, id: { activityFileIDLong: reply.payload?.ActivityFileIDLong ?? '' } }
}
const inProcess = async () => (await ask('admin', 'AddActivity\\ActivityFilesInProcess', {})).payload!.ActivityFilesInProcess

test('rows are checked as reports by hand, and a failed file is out of the way once it has been reviewed', async () => {
  const yesterday = day(-1)
  // Row numbers count the heading, so the good line is row 2 and the six faulty ones are rows 3 to
  // 8.
  const { id } = await handIn([
    good,
    `sso@harbortransit.test,,${yesterday},30,2`,
    `member@example.com,BW-1002,${yesterday},30,2`,
    `,BW-1003,${day(5)},30,2`,
    `,BW-1003,${yesterday},30,31`,
    `,BW-1003,${yesterday},,2`,
    `inactive@example.com,,${yesterday},30,2`,
  ])
  const { ErrorNotes } = (await ask('admin', 'AddActivity\\GetActivityFile', {})).payload!.ActivityFile!
  expect(ErrorNotes).toEqual(
    [/3: Nobody/, /4: .*different people/, /5: .*future/, /6: .*too large/, /7: .*Minutes/, /8: .*Ines Duarte/].map((each) =>
      expect.stringMatching(each),
    ),
  )
  expect(mails.current[0]!.link!.path).toBe(`/add-activity/review/${id.activityFileIDLong}`)
  expect((await ask('admin', 'AddActivity\\ApproveActivityFile', id)).success).toBe(false)
  expect(await inProcess()).toHaveLength(1)
  // The earlier look did not ask for review and left the file in the way; this one marks it as
  // reviewed.
  await ask('admin', 'AddActivity\\GetActivityFile', { forReview: true })
  expect(await inProcess()).toEqual([])
})

test('a file adds its activities once, and only for who may report for its organisation', async () => {
  expect((await handIn([good], 'member')).success).toBe(false)
  // Claiming to report as staff is refused to an administrator, although the same file is accepted
  // without that flag in the next step.
  expect((await handIn([good], 'admin', true)).success).toBe(false)
  const { id } = await handIn([good])
  for (const who of ['member', 'large'])
    for (const endpoint of ['GetActivityFile', 'ApproveActivityFile'] as const)
      expect((await ask(who, `AddActivity\\${endpoint}`, id)).success).toBe(false)
  expect((await ask('admin', 'AddActivity\\ApproveActivityFile', id)).success).toBe(true)
  expect((await ask('admin', 'AddActivity\\ApproveActivityFile', id)).success).toBe(false)
  // One record after two attempts at approval shows that the second added nothing, and it names
  // the administrator as the reporter.
  expect(allRecords().filter((each) => each.ActivityFileID)).toMatchObject([
    { EmployeeID: 201, AdminReportedID: 102, IsAdminReported: true },
  ])
  expect(await inProcess()).toEqual([])
})

test('staff review a file only while they act for its organisation, to which the next one goes', async () => {
  const { id } = await handIn([good])
  // The activity file and the eligibility file belong to different organisations, so whichever
  // member staff act for opens one of them at most.
  const opened = async (actingAs?: string) => [
    (await ask(callOf('staff', actingAs), 'AddActivity\\GetActivityFile', id)).success,
    (await ask(callOf('staff', actingAs), 'ManageUsers\\GetEligibilityFile', { eligibilityFileID: 1 })).success,
  ]
  expect(await opened()).toEqual([false, false])
  expect(await opened('member')).toEqual([true, false])
  expect(await opened('roster')).toEqual([false, true])
})

test('a completed or corrected list that is uploaded again adds nobody twice', async () => {
  const approve = async ({ id }: Awaited<ReturnType<typeof handIn>>) => (await ask('admin', 'AddActivity\\ApproveActivityFile', id)).success
  const other = `,BW-1003,${day(-1)},30,2`
  // A colleague of admin@ has the same list checked before either is approved.
  personByEmail('ada.winter@example.com')!.EmployeePermissionList = ['org-admin', 'admin-reporting']
  // Both lists pass their check because nothing has been added yet; the clash shows only when the
  // second is approved.
  const [first, colleagues] = [await handIn([good]), await handIn([good], 'ada.winter')]
  expect([await approve(first), await approve(colleagues)]).toEqual([true, false])

  // The second round changes the miles from 2 to 3, which still counts as the same activity. Row 2
  // fails alone, but it takes the new row of the other person down with it.
  for (const ofAda of [good, good.replace(/2$/, '3')]) {
    expect(await approve(await handIn([ofAda, other]))).toBe(false)
    expect(activityFiles.current.at(-1)!.ErrorNotes).toEqual([expect.stringMatching(/^Row 2: An earlier file/)])
    await ask('admin', 'AddActivity\\GetActivityFile', { forReview: true })
  }

  // What staff have deleted can be added again.
  dropRecord(allRecords().find((each) => each.ActivityFileID)!)
  // The dropped record no longer blocks its row, so both rows are added and two records remain.
  expect(await approve(await handIn([good, other]))).toBe(true)
  expect(allRecords().filter((each) => each.ActivityFileID)).toHaveLength(2)
})

test('a check expires after a day', async () => {
  const { id } = await handIn([good])
  // The file passed its check, so its age of 25 hours is the one thing that stands against
  // approval.
  activityFiles.current.at(-1)!.DateAdded = moment(-25, 'hour')
  expect((await ask('admin', 'AddActivity\\ApproveActivityFile', id)).success).toBe(false)
  await ask('admin', 'AddActivity\\GetActivityFile', { forReview: true })
  expect(await inProcess()).toEqual([])
})
