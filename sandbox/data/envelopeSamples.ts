/*
 * Builds example uploads for review: a bindery with a plan of three entries that take documents,
 * two members, and envelopes at different stages. The block given to `addSamples` creates the plan
 * and the people; `sampleEnvelopes` looks people up by email, so it must run later. `receipt`
 * draws and stores pictures, `group` turns short answers into records, and `sample` wraps both in
 * an envelope. Requirement and option IDs follow the arithmetic of `requirementsOf`, which ties
 * the answers to the plan's questions.
 */
import type { IPATDocRequirement } from '#contract/DocRequirements'
import type { EmployeeDocAnswer, EmployeeDocAnswerGroup } from '#contract/DocReview'
import { entry, rule } from '../plans/rules'
import { day, moment } from '../tools/dates'
import { sampleID } from '../tools/ids'
// It adds the second reviewer.
import './biometricForms'
import { asked, requirementsOf, sampleRequirements } from './docRequirements'
import { sampleReceipt, storeDocument } from './documents'
import type { EnvelopeRecord } from './envelopes'
import { personByEmail } from './people'
import { plans } from './plans'
import { addSamples } from './samples'
import { units } from './units'

const { name, date, price, category, length, classes, attended, teacher, studio, taxes } = asked
/**
 * `sampleRequirements` needs a sample list under each of these numbers. Their entries become 708,
 * 709 and 714.
 */
const [physical, shoes, classPass] = [8, 9, 14]
/** The bindery's entries, by ActivityTypeID. */
const entryID = (typeID: number) => 700 + typeID

addSamples('DocReview', (add) => {
  const PlanID = sampleID('The plan of Linden Bindery')
  // `more` comes after the sample list; the shoes entry uses it for the tax question, which
  // `askedOf` keeps from members.
  const byDocument = (typeID: number, more: IPATDocRequirement[] = []) => ({
    AllowDocUploadActivity: true,
    IPATDocRequirements: [...sampleRequirements(typeID, entryID(typeID)), ...more],
  })
  // The plan goes in first, so that the group below names one that exists.
  plans.current.push({
    PlanID,
    BaseUnitID: units.dollar,
    DollarConversionFactor: 1,
    IPATs: [
      entry(entryID(physical), physical, units.time, [rule('FixedEarning', 50)], byDocument(physical)),
      entry(
        entryID(shoes),
        shoes,
        units.dollar,
        [rule('LinearEarning', 0.5)],
        byDocument(shoes, requirementsOf(entryID(shoes), [[taxes, '']])),
      ),
      entry(entryID(classPass), classPass, units.dollar, [rule('LinearEarning', 0.25)], byDocument(classPass)),
    ],
  })
  const { EmployerID } = add.organization('Linden Bindery', { groups: [{ Name: 'Everybody', PlanID }] })
  add.account('odile@linden.test', 'Odile', 'Marchand', EmployerID)
  add.account('kofi@linden.test', 'Kofi', 'Danso', EmployerID)
})

type Line = [text: string, dollars?: number]

function receipt(shop: string, lines: Line[]) {
  const rows = lines.map(([text, dollars], index) => {
    const y = 120 + index * 30
    return `<text x="36" y="${y}">${text}</text><text x="404" y="${y}" text-anchor="end">${dollars?.toFixed(2) ?? ''}</text>`
  })
  // The picture grows from the twelfth line on. The 42 lines of the club order give 150 + 42 * 30
  // = 1410, with the last line at 1350.
  const height = Math.max(480, 150 + lines.length * 30)
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 440 ${height}" font-family="monospace" font-size="17">
    <path fill="#fffdf7" d="M0 0h440v${height}H0z"/><text x="36" y="64" font-size="26">${shop}</text>${rows.join('')}</svg>`
  return storeDocument({ type: 'image/svg+xml', data: Buffer.from(picture) })
}

/** By DocRequirementID; of a choice, the option's position. */
type Given = Record<number, string | number>

function group(
  id: number,
  PlanActivityTypeID: number,
  by: string,
  given: Given,
  more?: Partial<EmployeeDocAnswerGroup>,
): EmployeeDocAnswerGroup {
  // Integer keys come out in ascending order, whatever order they were written in, and as strings,
  // so they are turned back into numbers for the comparisons below.
  const EmployeeDocAnswers = Object.entries(given).map(([key, Answer]): EmployeeDocAnswer => {
    const question = Number(key)
    const IPATDocRequirementID = PlanActivityTypeID * 100 + question
    // A studio is answered by its name in ActivityGroupIDTitle, with a null Answer.
    if (question === studio) return { IPATDocRequirementID, Answer: null, ActivityGroupIDTitle: String(Answer) }
    // A choice is stored as the ID of its option: category 0 in entry 709 becomes '7090400'. Price
    // and category, the questions marked LineItem, carry LineNumber 1; other answers have no line.
    return {
      IPATDocRequirementID,
      Answer: [category, length].includes(question) ? String(IPATDocRequirementID * 100 + Number(Answer)) : Answer,
      ...([price, category].includes(question) && { LineNumber: 1 }),
    }
  })
  const AnsweredByEmployeeID = personByEmail(by)!.EmployeeID
  return { EmployeeDocAnswerGroupID: id, PlanActivityTypeID, AnsweredByEmployeeID, IsCredited: false, EmployeeDocAnswers, ...more }
}

function sample(id: number, email: string, ActivityTypeID: number, daysAgo: number, more: Partial<EnvelopeRecord>): EnvelopeRecord {
  // Each document gets the envelope's ID here. The list must stand after `...more` below, or the
  // one without IDs would win.
  const EmployeeDocs = more.EmployeeDocs!.map((each) => ({ ...each, EmployeeDocEnvelopeID: id }))
  return {
    EmployeeDocEnvelopeID: id,
    EmployeeID: personByEmail(email)!.EmployeeID,
    ActivityTypeID,
    DocCountTotal: EmployeeDocs.length,
    DateAdded: moment(-daysAgo),
    DateModified: moment(-daysAgo),
    DateSubmitted: moment(-daysAgo),
    IsSubmitted: true,
    IsDeleted: false,
    IsWorked: false,
    WorkedByEmployeeID: null,
    EmployeeDocAnswerGroups: [],
    ...more,
    EmployeeDocs,
  }
}

/**
 * Each call draws its receipts anew and stores them under new keys, so a repeated call adds more
 * files to `storedFiles`.
 */
export function sampleEnvelopes() {
  const [odile, kofi, staff, reviewer] = ['odile@linden.test', 'kofi@linden.test', 'staff@example.com', 'reviewer@example.com']
  const workedBy = (email: string) => ({ IsWorked: true, WorkedByEmployeeID: personByEmail(email)!.EmployeeID })
  const bought = (daysAgo: number, dollars: number) => ({ [date]: day(-daysAgo), [price]: dollars, [category]: 0 })
  const onePair = (daysAgo: number, dollars: number) =>
    receipt('Corner Shoe Shop', [[day(-daysAgo)], ['Running shoes', dollars], ['Tax', 6.4]])
  const visit = (daysAgo: number) => ({ [name]: '1', [date]: day(-daysAgo) })
  const report = (daysAgo: number) => receipt('Elm Street Practice', [['Kofi Danso'], [`Annual physical, ${day(-daysAgo)}`]])
  // This null replaces the 0 passed to `group`; as no answers are given there, the 0 enters no ID.
  const rejection = { PlanActivityTypeID: null, RejectionReason: 'DocRejected-PoorQuality', Accepted: false }
  // Forty pairs at 40 to 79 dollars. Only the seventh, at 46, is of the category that the shoes
  // entry refuses.
  const clubOrder = Array.from({ length: 40 }, (_, index): Line => [
    `${index + 1}. ${index === 6 ? 'Casual' : 'Running'} shoes`,
    40 + index,
  ])
  const days = [day(-9), day(-6)]
  // Length 1 is the option 'Two weeks', which the plan accepts. The days attended are sent as one
  // comma-separated string.
  const pass = { [length]: 1, [price]: 64, [classes]: 4, [attended]: days.join(), [teacher]: 'Imke', [studio]: 'Still Water' }

  // The first three are worked, the fourth is deleted, and the rest are submitted but not worked.
  // Envelope 98 already holds two sets of answers, of which the reviewer's adds the tax.
  return [
    // The shoes on member@'s timeline.
    sample(61, 'member@example.com', shoes, 33, {
      ...workedBy(staff),
      EmployeeDocs: [{ EmployeeDocID: 61, CloudPath: sampleReceipt }],
      EmployeeDocAnswerGroups: [group(71, 10, staff, bought(33, 89), { IsCredited: true, Accepted: true })],
    }),
    // Credited by a plan that the bindery has replaced since.
    sample(94, odile, shoes, 400, {
      ...workedBy(reviewer),
      EmployeeDocs: [onePair(401, 60)],
      EmployeeDocAnswerGroups: [group(70, 609, odile, bought(401, 60), { IsCredited: true, Accepted: true })],
    }),
    sample(95, kofi, physical, 14, {
      ...workedBy(reviewer),
      EmployeeDocs: [report(15)],
      EmployeeDocAnswerGroups: [group(72, entryID(physical), kofi, visit(15)), group(73, 0, reviewer, {}, rejection)],
    }),
    sample(96, odile, shoes, 10, {
      IsDeleted: true,
      EmployeeDocs: [onePair(11, 70)],
      EmployeeDocAnswerGroups: [group(74, entryID(shoes), odile, bought(11, 70))],
    }),
    sample(97, odile, classPass, 5, {
      EmployeeDocs: [
        receipt('Still Water Yoga', [['Odile Marchand'], [day(-10)], ['Two weeks, 4 classes', 64]]),
        receipt(
          'Attendance',
          days.map((each) => [`${each} with Imke`]),
        ),
      ],
      EmployeeDocAnswerGroups: [group(75, entryID(classPass), odile, { ...visit(10), ...pass })],
    }),
    sample(98, kofi, shoes, 4, {
      EmployeeDocs: [onePair(5, 80)],
      EmployeeDocAnswerGroups: [
        group(76, entryID(shoes), kofi, bought(5, 80)),
        group(77, entryID(shoes), reviewer, { ...bought(5, 80), [taxes]: 6.4 }),
      ],
    }),
    sample(99, odile, shoes, 3, {
      EmployeeDocs: [receipt('Club Outfitters', [[day(-4)], ...clubOrder, ['Discount', -5.25]])],
      EmployeeDocAnswerGroups: [group(78, entryID(shoes), odile, bought(4, 40))],
    }),
    sample(100, kofi, physical, 2, {
      EmployeeDocs: [report(15)],
      EmployeeDocAnswerGroups: [group(79, entryID(physical), kofi, visit(15))],
    }),
  ]
}
