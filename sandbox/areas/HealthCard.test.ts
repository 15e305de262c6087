/*
 * Checks the figures of the health card and above all what it withholds: a group of fewer than
 * five, or a group whose difference from a wider one is too small, must show nothing. Measurements
 * are added directly to the stored data, then the report is asked for as an administrator. Tests
 * that need exact figures use a span of years long past, where their own measurements are the ones
 * that count. The shared data is reset before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import { BiometricNames, type HealthCardFilter } from '#contract/HealthCard'
import { addMeasurement, measures, type Measurement } from '../data/biometrics'
import { membersOf, personByID } from '../data/people'
import { units } from '../data/units'
import { ask } from '../server/ask'
import { resetAll } from '../server/state'
import { day } from '../tools/dates'

/**
 * Both ends count, so this span is 365 days long.
 */
const everybody = { start: day(-364), end: day(0), featureSetID: '', companyID: '', dataSources: [] }
const longAgo = { start: '2000-06-01', end: '2004-12-31' }
const five = [201, 202, 203, 204, 205]

/**
 * `more` is spread last and so can replace the dates too. A refused request has no payload, and
 * the result is then `undefined` despite the type.
 */
const card = async (biometric: HealthCardFilter['biometric'], more: Partial<HealthCardFilter> = {}, who = 'admin') =>
  (await ask(who, 'Reports\\GetHealthCard', { ...everybody, biometric, ...more })).payload!
const measure = (id: number, BiometricTypeID: number, Value: number, when: string, source: Measurement['Source'] = 'form') =>
  addMeasurement(personByID(id)!, { BiometricTypeID, Value, OriginalBaseUnitID: null }, when, source)

beforeEach(resetAll)

test.each(BiometricNames)('%s has values for the organisation, and none for three members', async (biometric) => {
  const { chart, chartOverTime } = await card(biometric)
  expect(Object.values(chart)[0]!.totalCount).toBeGreaterThanOrEqual(20)
  expect(Object.values(chartOverTime)[0]).toMatchObject({ noDisplay: false })

  // Three members are too few to show.
  const ofThree = JSON.stringify(await card(biometric, { selectedTags: ['Safety Wardens'] }))
  expect(ofThree).toContain('"totalCount":0')
  // Searching the whole reply as text also catches a figure left in an average, a range or a bar,
  // where a check of the count alone would miss it.
  expect(ofThree).not.toMatch(/[1-9]|"noDisplay":false/)
})

test('no filter that leaves out one member of a wider one tells what is theirs', async () => {
  // Member 201 needs a weight of their own, or leaving them out would make no difference to the
  // count.
  measure(201, measures.weight, 243, day(-1))
  // Splits the members into two halves, each reachable both by company and by tag, and gives
  // everybody except 201 a further tag.
  membersOf(1).forEach((each, index) => {
    const half = index % 2 ? 'One half' : 'Other half'
    Object.assign(each, { Tags: [half, ...(each.EmployeeID === 201 ? [] : ['All but one'])], UniqueCompanyID: half })
  })
  const counted = async (more?: Partial<HealthCardFilter>) => (await card('Weight', more)).chart.weight!.totalCount
  // `companyID` becomes the half that holds 201, and `butOne` keeps just the tag filter that
  // leaves 201 out.
  const { companyID, ...butOne } = { companyID: personByID(201)!.UniqueCompanyID, selectedTags: ['All but one'] }
  expect(await counted()).toBeGreaterThan(5)
  expect(await counted({ companyID })).toBeGreaterThan(5)
  expect(await counted({ selectedTags: [companyID] })).toBeGreaterThan(5)
  // Each of these groups is large enough by itself, but subtracting it from the same filter
  // without "All but one" would reveal the weight of 201.
  for (const more of [butOne, { companyID, ...butOne }, { selectedTags: [companyID, 'All but one'] }]) expect(await counted(more)).toBe(0)
  // Nobody has chosen the wider group, but whoever knows that it holds this one can compare the two.
  for (const each of membersOf(1)) if (each.UniqueCompanyID === companyID && each.EmployeeID !== 201) each.Tags = [...each.Tags, 'Early']
  expect(await counted({ selectedTags: ['Early'] })).toBe(0)
  // The activities report follows the same rule: one member left out is fewer than the required 5,
  // so it has no rows.
  const report = (await ask('admin', 'Reports\\GetActivities', { ...everybody, ...butOne })).payload!
  expect(report).toEqual({ hideDataHipaa: true, totalCount: 1, totalCountRequired: 5, activityFileHistory: [] })

  for (const id of five) measure(id, measures.ldl, 99, '2001-05-01')
  // All five measurements come from the form, so the source filter leaves nobody out.
  expect((await card('LDL', { ...longAgo, dataSources: ['Biometric form'] })).chart.ldl!.totalCount).toBe(5)
  // Now six members have a value and five of them come from the form. The difference is one
  // person, so the filtered card must go empty.
  measure(206, measures.ldl, 99, '2001-05-01', 'self')
  expect((await card('LDL', { ...longAgo, dataSources: ['Biometric form'] })).chart.ldl!.totalCount).toBe(0)
})

test('a member counts once with the latest value, and a year with too few is a gap', async () => {
  // The weights run from 141 to 145 in both years, which makes the average of 2001 come to 143.
  for (const id of five) for (const year of [2001, 2003]) measure(id, measures.weight, id - 60, `${year}-05-01`)
  // Eight measurements but four members: 2002 must be a gap, which shows that people are counted,
  // not measurements.
  for (const id of five.slice(1)) for (const when of ['2002-03-01', '2002-09-01']) measure(id, measures.weight, 300, when)
  measure(201, measures.weight, 181, '2003-12-31')
  // Entered last but dated earlier, so it must lose to the 181 of 31 December. The average of 2003
  // is then (181 + 142 + 143 + 144 + 145) / 5 = 151.
  measure(201, measures.weight, 400, '2003-01-01')

  const { chart, chartOverTime } = await card('Weight', longAgo)
  expect(chart.weight).toMatchObject({ totalCount: 5, series: { data: [0, 4, 0, 1, 0, 0] } })
  expect(chartOverTime.weight).toMatchObject({
    pointStart: Date.UTC(2001, 0),
    average: [143, null, 151],
    range: [[141, 145], null, [142, 181]],
  })
})

test('data sources filter measurements, but not ages', async () => {
  // Member 201 reports their own value and the other four use the form, so the form alone has too
  // few members. An empty list of sources means no filter.
  for (const id of five) measure(id, measures.ldl, 99, '2001-05-01', id > 201 ? 'form' : 'self')
  const counted = async (dataSources: string[]) => (await card('LDL', { ...longAgo, dataSources })).chart.ldl!.totalCount
  expect([await counted([]), await counted(['Biometric form']), await counted(['Biometric form', 'Self-reported'])]).toEqual([5, 0, 5])
  // An age isn't measured, so a source filter must leave the card unchanged.
  expect(await card('Age', { dataSources: ['Device'] })).toEqual(await card('Age'))
})

test("a member's first blood pressure counts, inside the axes however high it is", async () => {
  const high = async () => (await card('Blood Pressure')).chart.blood_pressure_bubble!.series.data.at(-1)!
  const before = await high()
  const biometrics = [
    { BiometricTypeID: measures.systolic, Value: 190, OriginalBaseUnitID: units.mmHg },
    { BiometricTypeID: measures.diastolic, Value: 70, OriginalBaseUnitID: units.mmHg },
  ]
  await ask('devices', 'AddActivity\\AddReportBiometric', { biometrics, whenOccur: day(0) })
  // The bubble keeps its place at 95 and 150 although 190 was measured; the new member shows in
  // its size, which grows by one.
  expect(await high()).toEqual({ label: 'High', x: 95, y: 150, z: before.z + 1 })
})

test("the card is for the organisation's administrators, its files for staff", async () => {
  expect(await card('BMI', {}, 'member')).toBeUndefined()
  // This administrator may open the card, but there is nothing to count, unlike the member above,
  // who is refused.
  expect((await card('BMI', {}, 'large')).chart.bmi!.totalCount).toBe(0)
  expect((await ask('admin', 'Reports\\GetBiometricFileHistory', {})).success).toBe(false)
  expect((await ask('admin', 'CRUD\\BiometricFilePrefs', {} as never)).success).toBe(false)
  expect((await ask('staff', 'Reports\\GetBiometricFileHistory', {})).payload).toHaveLength(1)
})
