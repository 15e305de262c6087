/*
 * Builds the plans that decide how activities are reported and what they earn, and looks them up
 * for members and organisations. Each builder combines flag sets and lists of rules into entries;
 * the rules are mostly shared constants, so changing one changes every entry that spreads it. The
 * builders' results are gathered in one remembered list, with a usual plan for each organisation,
 * then the plans with fixed IDs. A member reaches a plan through the `PlanID` of their user group,
 * and a template through its own `PlanID`.
 */
import type { AttestationQuestion } from '#contract/AddActivity'
import type { Individual } from '#contract/Menu'
import { sameID, type PlanObjectID } from '#contract/Plan'
import type { PlanTemplate } from '#contract/PlanEditor'
import { entry, rule, type PlanRecord } from '../plans/rules'
import { remembered } from '../server/state'
import { records } from '../tables/records'
import { sampleRequirements } from './docRequirements'
import { activeEmployerGroupsOf } from './employerGroups'
import { activeGroupsOf, organizationOf, organizations, usualPlanID } from './organizations'
import { units } from './units'

const byHand = { AllowSelfReportedActivity: true, AllowAdminReportedActivity: true }
const byHandOrDevice = { ...byHand, AllowDeviceReportActivity: true }
/**
 * 1200 seconds are twenty minutes, the same figure that `newPerson` gives as
 * `CheckInMinimumSeconds`.
 */
const onTheSpot = { AllowGeoLocateActivity: true, AllowQRCodeActivity: true, MinimumSeconds: 1200 }
/**
 * Goes with the overall yearly cap of a plan. Narrower yearly rules, such as the family cap or the
 * 25 for shoes, are made without it.
 */
const fromNewYear = { ReferenceDate: '2020-01-01' }
/**
 * One recording in each timespan: `once('day')` allows one a day, `once('year')` one a year.
 */
const once = (timespan: string) => rule('MaxRecordings', 1, timespan)

/**
 * `id` must be the ID of the entry that spreads this, as in entry 202 with `physical(202)`, since
 * the requirements are made for that entry. The 8 matches the second argument of those entries, so
 * the two must change together.
 */
const physical = (id: number) => ({
  AllowDocUploadActivity: true,
  IPATDocRequirements: sampleRequirements(8, id),
})
/**
 * Works like `physical`, but for entries whose second argument is 9, and an administrator may
 * report these too.
 */
const shoes = (id: number) => ({
  AllowDocUploadActivity: true,
  AllowAdminReportedActivity: true,
  IPATDocRequirements: sampleRequirements(9, id),
})
const classPass = (id: number) => ({
  AllowDocUploadActivity: true,
  IPATDocRequirements: sampleRequirements(14, id),
})

/**
 * The question IDs count up from `firstQuestionID`: `pledge(402)` gives 402000 and 402001. The
 * default is enough while an entry ID occurs in one plan. Usual plans all have an entry 12, so
 * they pass a start made from their `PlanID` instead.
 */
const pledge = (IPATID: number, firstQuestionID = IPATID * 1000): AttestationQuestion[] =>
  [
    { Question: 'I have not used tobacco in the last three months.', Type: 'true_false' as const },
    {
      Question: 'How long will you stay tobacco-free?',
      Type: 'multiple_choice' as const,
      AnswerOptions: [
        { name: 'For this year at least', correct: true },
        { name: 'I have not decided yet', correct: false },
      ],
    },
  ].map((question, index) => {
    // This ID is set on both the link and the question inside it, and the two must agree.
    // `AttestationQuestionID` merely numbers the questions within one entry, so it repeats from
    // entry to entry.
    const SurveyQuestionID = firstQuestionID + index
    return { AttestationQuestionID: index + 1, IPATID, SurveyQuestionID, SurveyQuestion: { ...question, SurveyQuestionID } }
  })

/** Pays dollars, and requires nothing. Walking counts for two of its entries, and nobody can report a health fair. */
export function usualPlan(EmployerID: number): PlanRecord {
  // Also the base of the pledge's question IDs. A plan with the ID 7 would start at 84000 and one
  // with 8 at 96000, so the usual plans don't share questions.
  const PlanID = usualPlanID(EmployerID)
  // The yearly cap for every entry here that earns anything. Entries with an empty list of rules
  // can be recorded but have no earning.
  const all = [rule('MaxValue', 600, 'year', fromNewYear)]
  // The shorter caps bind first. Three full months would make 180, but the quarter stops at 150;
  // four full quarters make exactly the year's 600.
  const moving = [...all, rule('MaxValue', 150, 'quarter'), rule('MaxValue', 60, 'month')]
  // Entries 4 and 5 add `once('day')` to this, so seven recordings of 1.50 make 10.50 in a week,
  // within the 15.
  const endurance = [rule('FixedEarning', 1.5), rule('MaxValue', 15, 'week'), ...moving]
  const family = rule('MaxValueFamily', 300, 'year')
  // At 2.50 a day, the month's cap of 60 is reached with the 24th recording.
  const daily = (dollars: number) => [rule('FixedEarning', dollars), once('day'), ...moving]
  return {
    PlanID,
    BaseUnitID: units.dollar,
    DollarConversionFactor: 1,
    LongestTimespanName: 'Plan',
    AllowHomeGyms: 1,
    IsPublic: EmployerID === 1,
    Bunches: [
      { BunchID: 1, Title: 'Keep moving', Description: 'Small rewards that add up, <em>every day</em>.' },
      { BunchID: 2, Title: 'Look after yourself', Description: 'For the things that are easy to put off.' },
    ],
    IPATs: [
      entry(1, 1, units.visit, daily(2.5), {
        ...byHand,
        ...onTheSpot,
        BunchID: 1,
        GreylistCategories: [
          { Text: 'Gyms and pools', Allowed: true },
          { Text: 'Climbing halls', Allowed: true },
          { Text: 'Day spas', Allowed: false },
        ],
        GreylistGroups: [{ Text: 'Sunny Tan Studios', Details: 'all locations' }],
        GreylistLocations: [{ Text: 'Hotel Meridian Fitness Room', Details: '80 Harbor Way' }],
        GreylistLocationsQR: [{ Text: 'Harbor Pool', Details: 'no reception indoors' }],
      }),
      entry(2, 2, units.mile, daily(1), { ...byHandOrDevice, BunchID: 1 }),
      entry(3, 2, units.minute, [], byHand),
      entry(4, 3, units.mile, [...endurance, once('day')], { ...byHandOrDevice, BunchID: 1 }),
      entry(7, 6, units.minute, daily(0.5), { ...byHand, BunchID: 1 }),
      entry(5, 4, units.mile, [...endurance, once('day')], { ...byHandOrDevice, BunchID: 1 }),
      entry(6, 5, units.step, daily(1), { ...byHandOrDevice, BunchID: 1 }),
      entry(8, 7, units.glass, [], byHand),
      entry(9, 8, units.time, [rule('FixedEarning', 50), once('year'), rule('GracePeriodDays', 30, 'year'), ...all, family], {
        ...physical(9),
        BunchID: 2,
      }),
      entry(10, 9, units.dollar, [rule('LinearEarning', 0.5), rule('MaxValue', 25, 'year'), ...all], { ...shoes(10), BunchID: 2 }),
      entry(11, 10, units.time, [rule('FixedEarning', 20), once('month'), ...all, family], { ...byHand, BunchID: 2 }),
      entry(12, 11, units.time, [rule('FixedEarning', 30), once('month'), ...all], {
        ...byHand,
        BunchID: 2,
        AttestationQuestions: pledge(12, PlanID * 12_000),
      }),
      entry(13, 12, units.time, [], { ...byHand, HideFromAddActivity: true }),
      entry(14, 13, units.time, [rule('FixedEarning', 10), ...all], {
        AllowThirdPartyReportedActivity: true,
        DisplayNoteTop: 'Show your badge at the door, and <strong>we do the rest</strong>.',
      }),
      entry(15, 14, units.dollar, [rule('LinearEarning', 0.25), rule('MaxValue', 40, 'year'), ...all], {
        ...classPass(15),
        BunchID: 2,
        SortOrder: 12,
        RequireApproval: true,
        ApprovalGroupID: activeEmployerGroupsOf(EmployerID)[0]?.EmployerGroupID ?? null,
        ApprovalCriteriaHTML:
          '<p>The receipt must show:</p><ul><li>the name of the studio,</li><li>the <strong>day</strong> and what was paid.</li></ul>',
      }),
    ],
  }
}

/** Pays points, by every kind of rule. */
function pointsPlan(): PlanRecord {
  // At a conversion factor of 0.1, 6000 points are worth 600 dollars. This cap is prorated by the
  // month in which an employee starts, unlike the plain yearly caps of the other plans.
  const all = [rule('MaxValueProRatedMonthlyByEmployeeStart', 6000, 'year', fromNewYear)]
  // Four full quarters make 4800 points, so entries with this list stay below the yearly 6000 on
  // their own.
  const active = [...all, rule('MaxValue', 1200, 'quarter')]
  // Entry 111 has this as its sole rule: it sets a requirement and no earning.
  const checkup = rule('Requirement', 1, 'year')
  const atTheGym = rule('RequirementAtFacility', 6, 'frontloaded quarter')
  // Given without a timespan, unlike the two requirements above. Entry 112 combines it with
  // `atTheGym`, and entry 110 uses it alone.
  const whileMember = rule('RequirementDuringFacilityActivityDuration', 2)
  // At 2 points a mile, 20 miles fill the week's cap of 40. Entries 101 and 102 receive this very
  // array, so a change to it reaches both.
  const endurance = [
    rule('LinearEarning', 2),
    rule('MaxValue', 40, 'week'),
    rule('MaxRecordings', 2, 'day'),
    rule('GracePeriodDays', 7, 'day'),
    checkup,
    ...active,
  ]
  // The family cap of 900 equals thirty recordings at 30 points. Entries 107 and 108 share these
  // rules and differ in who can report and in whether employees see them.
  const community = [rule('FixedEarning', 30), rule('MinRecordings', 1, 'month'), rule('MaxValueFamily', 900, 'year'), ...all]
  return {
    PlanID: 2,
    BaseUnitID: units.point,
    DollarConversionFactor: 0.1,
    LongestTimespanName: 'Program',
    AllowHomeGyms: 0,
    Bunches: [{ BunchID: 3, Title: 'Be active', Description: 'The further you go, the more you earn.' }],
    IPATs: [
      entry(101, 3, units.mile, endurance, { ...byHandOrDevice, BunchID: 3 }),
      entry(102, 4, units.mile, endurance, { ...byHandOrDevice, BunchID: 3 }),
      entry(103, 2, units.mile, [rule('LinearEarning', 5), rule('Threshold', 5, 'month'), ...active], { ...byHandOrDevice, BunchID: 3 }),
      entry(104, 5, units.step, [rule('StepEarningOverTime', 25, 'month', { SecondaryValue: 20000 }), ...active], {
        AllowDeviceReportActivity: true,
        BunchID: 3,
      }),
      entry(
        105,
        6,
        units.minute,
        [rule('FixedEarning', 100), rule('Threshold', 60, 'month'), rule('GracePeriodDays', 0, 'month'), ...all],
        {
          ...byHand,
          AllowPeerReportedActivity: true,
        },
      ),
      entry(106, 7, units.glass, [rule('LinearEarning', 0.5), rule('MaxValue', 4, 'day'), rule('GracePeriodDays', 0, 'day'), ...all], {
        ...byHand,
        AllowSystemReportedActivity: true,
        DisplayNoteBottom: '<em>Tea counts, coffee does not.</em>',
      }),
      entry(107, 12, units.time, community, { AllowGeoLocateActivity: true, HideFromEmployee: true }),
      entry(108, 13, units.time, community, { AllowAdminReportedActivity: true }),
      entry(109, 9, units.dollar, [rule('LinearEarning', 1), rule('NoEarningsDays', -5, 'year'), atTheGym, ...all], shoes(109)),
      entry(110, 10, units.time, [rule('FixedEarning', 100), once('month'), rule('NoEarningsDays', 3, 'year'), whileMember, ...all], {
        ...byHand,
        RequireApproval: true,
        ApprovalGroupID: 3,
      }),
      entry(113, 14, units.visit, [rule('FixedEarning', 15, 'month'), ...all], { AllowQRCodeActivity: true }),
      entry(114, 30, units.minute, [rule('LinearEarning', 0.002), ...all], { AllowDeviceReportActivity: true }),
      entry(115, 11, units.point, [rule('LinearEarning', 1), ...all], { AllowSystemReportedActivity: true }),
      entry(111, 8, units.time, [checkup], { ...physical(111), ...byHand }),
      entry(112, 1, units.visit, [atTheGym, whileMember, rule('Threshold', 2, 'month')], {
        ...onTheSpot,
        GreylistCategoriesOnlyAllow: [{ Text: 'Gyms and pools', Allowed: true }],
        GreylistGroupsOnlyAllow: [{ Text: 'Northside Climbing', Details: 'all locations', Allowed: true }],
        GreylistLocationsOnlyAllow: [
          { Text: 'Riverside Gym', Details: '400 River Street', Allowed: true },
          { Text: 'Harbor Pool', Allowed: true },
        ],
      }),
    ],
  }
}

/** Pays dollars for prevention: by a document, by an assessment, by hand, and for one thing that members don't see. */
function healthPlan(): PlanRecord {
  // A single rule here, not a list as in the two plans above, so it is placed in the entries
  // without a spread.
  const all = rule('MaxValue', 400, 'year', fromNewYear)
  // At 2 dollars once a day, it takes 200 days to reach the yearly 400, and no monthly or
  // quarterly cap comes before that.
  const moving = [rule('FixedEarning', 2), once('day'), all]
  return {
    PlanID: 3,
    BaseUnitID: units.dollar,
    DollarConversionFactor: 1,
    LongestTimespanName: 'Plan',
    AllowHomeGyms: 1,
    IPATs: [
      entry(201, 31, units.time, [rule('FixedEarning', 25), once('year'), all], {
        AllowSystemReportedActivity: true,
        HideFromAddActivity: true,
      }),
      entry(202, 8, units.time, [rule('FixedEarning', 75), once('year'), all], physical(202)),
      entry(203, 2, units.mile, moving, byHandOrDevice),
      entry(204, 3, units.mile, moving, byHandOrDevice),
      entry(205, 6, units.minute, [rule('FixedEarning', 1), once('day'), all], byHand),
      entry(206, 13, units.time, [rule('FixedEarning', 10), all], { AllowAdminReportedActivity: true, HideFromEmployee: true }),
    ],
  }
}

/** A template that the basic form can edit whole. */
function movingTemplate(): PlanRecord {
  // Twenty miles at 10 points reach the week's 200, which are worth 2 dollars at the factor of
  // 0.01.
  const onFoot = [rule('LinearEarning', 10), rule('MaxValue', 200, 'week')]
  return {
    PlanID: 4,
    BaseUnitID: units.point,
    DollarConversionFactor: 0.01,
    IPATs: [
      entry(301, 2, units.mile, onFoot, byHandOrDevice),
      entry(302, 3, units.mile, onFoot, byHandOrDevice),
      entry(303, 6, units.minute, [rule('LinearEarning', 0.5)], byHand),
    ],
  }
}

/**
 * Everything here hangs on one yearly cap of 250. Shoes earn half their price, so a price of 500
 * would reach it without the other entries.
 */
function preventionTemplate(): PlanRecord {
  const all = rule('MaxValue', 250, 'year', fromNewYear)
  return {
    PlanID: 5,
    BaseUnitID: units.dollar,
    DollarConversionFactor: 1,
    LongestTimespanName: 'Plan',
    Bunches: [{ BunchID: 4, Title: 'Once a year' }],
    IPATs: [
      entry(401, 8, units.time, [rule('FixedEarning', 100), once('year'), all], { ...physical(401), BunchID: 4 }),
      entry(402, 11, units.time, [rule('FixedEarning', 50), once('year'), all], {
        ...byHand,
        BunchID: 4,
        AttestationQuestions: pledge(402),
      }),
      entry(403, 9, units.dollar, [rule('PercentageEarning', 0.5), all], shoes(403)),
    ],
  }
}

/**
 * The usual plans come first and `planByID` takes the first match, so `usualPlanID` must not yield
 * 2 to 5, or a usual plan would hide one of the fixed ones. The list covers the organisations
 * present when it is built; a further plan is pushed onto `current`, as the Salem samples do.
 */
export const plans = remembered(() => [
  ...organizations.current.map(({ EmployerID }) => usualPlan(EmployerID)),
  pointsPlan(),
  healthPlan(),
  movingTemplate(),
  preventionTemplate(),
])

/**
 * `PlanID` must match the number fixed in the template's builder, 4 for `movingTemplate` and 5 for
 * `preventionTemplate`.
 */
export const planTemplates = records('PlanTemplateID', (): PlanTemplate[] => [
  { PlanTemplateID: 1, Name: 'Points for moving', Description: 'Points for each mile on foot and each quiet minute.', PlanID: 4 },
  { PlanTemplateID: 2, Name: 'Dollars for prevention', Description: 'A physical, a pledge and half the price of shoes.', PlanID: 5 },
])

/**
 * IDs are compared with `sameID` because a `PlanObjectID` need not be a plain number. The result
 * is undefined if no plan matches, so callers use `?.` on it.
 */
export const planByID = (id: PlanObjectID | null | undefined) => plans.current.find((each) => sameID(each.PlanID, id))
/**
 * `FeatureSet` is worked out at each reading, so a member who changes groups gets the new group's
 * plan at once. Without a member or a group, undefined is passed on and nothing throws here.
 */
export const planOf = (member: Individual | undefined) => planByID(member?.FeatureSet?.PlanID)

/** The entries of all plans that an organisation uses. */
export const entriesIn = (EmployerID: number) =>
  activeGroupsOf(organizationOf(EmployerID)!).flatMap(({ PlanID }) => planByID(PlanID)?.IPATs ?? [])
