/*
 * Builds the chart of one biometric and its course over the years. Each biometric supplies a
 * function that gives at most one value per member for a range and a group of people. That
 * function is wrapped so that it withholds its values where they, or the difference from a wider
 * group, would tell of too few members. The wrapped function is called for the whole range to make
 * the chart and again for each calendar year, so every year is judged on its own.
 */
import type { Distribution, HealthCard, HealthCardFilter, OverTime } from '#contract/HealthCard'
import { measurements, measures } from '../data/biometrics'
import { constants } from '../data/constants'
import { genders, type Person } from '../data/person'
import { sum } from '../plans/amounts'
import { groupBy } from '../tools/groupBy'
import { belongsIn, fewestIn, isChosen, isInRange, latestOfEach, leastMembers, type DayRange } from './filter'
import { ageClasses, diastolicClasses, measured, placeAmong, pressureClasses, systolicClasses, type Classes } from './healthClasses'
import { periodsIn } from './periods'

interface Group {
  people: Person[]
  /** Nothing stands for all. */
  dataSources?: string[]
}
/** One value for each of a group who has one in a range. */
type Values = (range: DayRange, group: Group) => number[]
/** Nothing where it would tell of too few. */
type Shown = (range: DayRange) => number[] | undefined

const look = { backgroundColor: '#ffffff', noDataMessage: 'There is no data for these filters.' }

/**
 * Counts by the index of the class, so the result lines up with the labels, with 0 for a class
 * without values.
 */
const countsOf = (classes: Classes, values: number[]) =>
  classes.map((_, place) => values.filter((value) => placeAmong(classes, value) === place).length)

/** For values that are the places of their labels. */
const listed = (labels: string[]): Classes => labels.map((label, place) => [label, place + 1])

function distribution(all: Classes, values: number[] | undefined): Distribution {
  // Withheld values empty the classes too, so that the chart has neither labels nor zeros, and a
  // total of 0.
  const classes = values ? all : []
  const data = countsOf(classes, values ?? [])
  return { ...look, totalCount: values?.length ?? 0, series: { data }, xAxis: { categories: classes.map(([label]) => label) } }
}

/** From the first year of the range that has enough members to the last. Those between that haven't are gaps. */
function yearsOf(valuesIn: Shown, { start, end }: DayRange) {
  // The first and last year are cut to the range: 2022-03-10 to 2024-06-30 gives 2022 from March
  // 10, the whole of 2023, and 2024 up to June 30.
  const years = periodsIn({ start, end }, '%Y').map((year) => {
    const part = { start: start.startsWith(year) ? start : `${year}-01-01`, end: end.startsWith(year) ? end : `${year}-12-31` }
    return { year, values: valuesIn(part) }
  })
  const hasValues = years.map(({ values }) => !!values)
  // If only the second and fourth of five years have values, the second to fourth remain. If none
  // has, both searches give -1 and the slice from -1 to 0 is empty, which the callers turn into a
  // chart without display.
  return years.slice(hasValues.indexOf(true), hasValues.lastIndexOf(true) + 1)
}

function columnsOverTime(classes: Classes, valuesIn: Shown, range: DayRange): OverTime {
  const years = yearsOf(valuesIn, range)
  if (!years.length) return { ...look, noDisplay: true }
  const counts = years.map(({ values }) => values && countsOf(classes, values))
  // A gap becomes null, which keeps it apart from a class that had 0 members in a year with enough
  // values.
  const series = classes.map(([name], place) => ({ name, data: counts.map((each) => each?.[place] ?? null) }))
  return { ...look, noDisplay: false, categories: years.map(({ year }) => year), series }
}

function rangeOverTime(valuesIn: Shown, range: DayRange): OverTime {
  const years = yearsOf(valuesIn, range)
  if (!years.length) return { ...look, noDisplay: true }
  // Average and range have one point per year, gaps included, so that each stays in step with the
  // starting year. A sum of 614 over 6 values gives 102.3. Values that are present are never
  // empty, so nothing is divided by 0.
  return {
    ...look,
    noDisplay: false,
    pointStart: Date.parse(`${years[0]!.year}-01-01`),
    average: years.map(({ values }) => (values ? Math.round((10 * sum(values, Number)) / values.length) / 10 : null)),
    range: years.map(({ values }) => (values ? [Math.min(...values), Math.max(...values)] : null)),
  }
}

/**
 * The difference in years, less one if the birthday is still to come: born 1980-05-20, somebody is
 * 43 on 2024-03-10, since 03-10 sorts before 05-20.
 */
const ageOn = (day: string, born: string) => parseInt(day) - parseInt(born) - Number(day.slice(5) < born.slice(5, 10))

export function healthCard(filter: HealthCardFilter, members: Person[], wider: Person[][]): HealthCard {
  const { biometric, dataSources } = filter
  const sources = constants.EmployeeBiometric.SourceObjects
  const byMember = groupBy(measurements.current, (each) => each.EmployeeID)
  const within = (range: DayRange, { people, dataSources }: Group) =>
    people
      .flatMap(({ EmployeeID }) => byMember.get(EmployeeID) ?? [])
      .filter((each) => isChosen(dataSources, sources[each.Source]!.value) && isInRange(each.ScreeningDate, range))
  const latest = (type: number, range: DayRange, group: Group) =>
    latestOfEach(
      within(range, group).filter((each) => each.BiometricTypeID === type),
      (each) => each.ScreeningDate,
    )
  // Each wider group is compared both with the chosen data sources and with all of them, since
  // dropping the choice of sources widens a report as well.
  const widerGroups = wider.flatMap((people): Group[] => [{ people, dataSources }, { people }])
  const shown =
    (valuesIn: Values): Shown =>
    (range) => {
      const values = valuesIn(range, { people: members, dataSources })
      const widerCounts = widerGroups.map((each) => valuesIn(range, each).length)
      // With 20 values here and 22 in a wider group, the 2 left out could be worked out by
      // comparison, so nothing is shown. A wider group with the same count leaves nobody out and
      // is ignored.
      return fewestIn(values.length, widerCounts) < leastMembers ? undefined : values
    }
  const valuesOf = (type: number) => shown((range, group) => latest(type, range, group).map((each) => each.Value))

  // The functions called here are declared further down but use the constants above, so this
  // choice has to come after those.
  if (biometric === 'Age') return age()
  if (biometric === 'Gender') return gender()
  if (biometric === 'Blood Pressure') return bloodPressure()
  const { key, type, classes, asRange } = measured[biometric]
  const valuesIn = valuesOf(type)
  return {
    chart: { [key]: distribution(classes, valuesIn(filter)) },
    chartOverTime: { [key]: asRange ? rangeOverTime(valuesIn, filter) : columnsOverTime(classes, valuesIn, filter) },
  }

  function age(): HealthCard {
    const agesIn = shown((range, { people }) =>
      people.flatMap((each) => (each.BirthDate && belongsIn(each, range) ? ageOn(range.end, each.BirthDate) : [])),
    )
    return { chart: { age: distribution(ageClasses, agesIn(filter)) }, chartOverTime: { age: rangeOverTime(agesIn, filter) } }
  }

  /** With data sources chosen, it is that of the members whom they have measured. */
  function gender(): HealthCard {
    const classes = listed([...genders.map(({ Name }) => Name), 'Not Given'])
    // The member's own ID is appended to the list, so the search always succeeds: an ID that
    // matches no gender gets the last place, that of the added label.
    const placeOf = ({ GenderID }: Person) => [...genders, { GenderID }].findIndex((each) => each.GenderID === GenderID)
    const gendersIn = shown((range, group) => {
      // Any type of measurement from the chosen sources will do. Without chosen sources,
      // eligibility within the range decides instead.
      const wasMeasured = new Set(within(range, group).map((each) => each.EmployeeID))
      return group.people
        .filter((each) => (group.dataSources?.length ? wasMeasured.has(each.EmployeeID) : belongsIn(each, range)))
        .map(placeOf)
    })
    return {
      chart: { gender: distribution(classes, gendersIn(filter)) },
      chartOverTime: { gender: columnsOverTime(classes, gendersIn, filter) },
    }
  }

  /** A reading has the higher class of its two values, but is low as soon as one is and neither is raised. */
  function bloodPressure(): HealthCard {
    const readingsIn = shown((range, group) => {
      const diastolic = groupBy(latest(measures.diastolic, range, group), (each) => each.EmployeeID)
      // Takes the latest value of each kind, which may come from different screenings. A member
      // who lacks either has no reading.
      return latest(measures.systolic, range, group).flatMap(({ EmployeeID, Value }) => {
        const lower = diastolic.get(EmployeeID)?.[0]
        if (!lower) return []
        const places = [placeAmong(systolicClasses, Value), placeAmong(diastolicClasses, lower.Value)]
        // Places 0 and 1 give 0, 1 and 2 give 2, and 0 and 3 give 3. This needs both lists of
        // classes to run in the same order as the pressure classes.
        return Math.max(...places) > 1 ? Math.max(...places) : Math.min(...places)
      })
    })
    const columns = distribution(listed(pressureClasses.map(({ label }) => label)), readingsIn(filter))
    // The index of a count selects its pressure class, so empty classes are dropped only here,
    // after the index was used.
    const bubbles = columns.series.data.flatMap((z, place) => (z ? { ...pressureClasses[place]!, z } : []))
    return {
      chart: { blood_pressure: columns, blood_pressure_bubble: { ...columns, series: { data: bubbles } } },
      chartOverTime: {
        diastolic: columnsOverTime(diastolicClasses, valuesOf(measures.diastolic), filter),
        systolic: columnsOverTime(systolicClasses, valuesOf(measures.systolic), filter),
      },
    }
  }
}
