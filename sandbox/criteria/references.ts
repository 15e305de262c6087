/*
 * Decides whether criteria hold for a member, and whether they may be stored at all. Each
 * reference in parsed criteria has a kind and a name; the readers turn these into a function that
 * takes the member and gives the value. The check before storing and the later evaluation share
 * these readers, so a name that passes the check is one that can be read. References to tags lead
 * back into the evaluation with the tag's own criteria.
 */
import dayjs from 'dayjs'
import type { ReferenceKind } from '#contract/Criteria'
import type { Individual } from '#contract/Menu'
import { biometricLabels } from '../data/biometricLabels'
import { measurementsOf } from '../data/biometrics'
import { healthTags } from '../data/healthTags'
import { organizationOf } from '../data/organizations'
import { personByID } from '../data/people'
import { genders } from '../data/person'
import { day } from '../tools/dates'
import { pick } from '../tools/pick'
import { parseCriteria, Unreadable, type Value } from './parse'
import { assessmentQuestion, latestAnswer } from './questions'

type Reader = (member: Individual) => Value

const individualFields: Record<string, Reader> = {
  // Counts completed years: for a birth date of 1990-06-15 it gives 35 on 2026-06-14 and 36 a day
  // later.
  Age: ({ BirthDate }) => (BirthDate ? dayjs(day(0)).diff(BirthDate, 'year') : undefined),
  Gender: ({ GenderID }) => genders.find((each) => each.GenderID === GenderID)?.Name,
  EligibilityStart: ({ EligibilityStart }) => EligibilityStart || undefined,
  Tags: ({ EmployeeID }) => [...personByID(EmployeeID)!.Tags],
}

/**
 * These read as false for a member without a FeatureSet, whereas its ID and Name read as
 * undefined.
 */
const products = ['AllowBenefit', 'AllowBiometrics', 'AllowChallenges', 'AllowDevices', 'AllowSurveys', 'HasCompleteHealth'] as const
const featuresetFields: Record<string, Reader> = {
  FeatureSetID: ({ FeatureSet }) => FeatureSet?.FeatureSetID,
  Name: ({ FeatureSet }) => FeatureSet?.Name,
  ...Object.fromEntries(products.map((flag): [string, Reader] => [flag, ({ FeatureSet }) => !!FeatureSet?.[flag]])),
}

const organizationFields: Record<string, Reader> = {
  EmployerID: ({ EmployerID }) => EmployerID,
  Organization: ({ EmployerID }) => organizationOf(EmployerID)?.Organization,
  PartnerID: ({ EmployerID }) => organizationOf(EmployerID)?.PartnerID ?? undefined,
}

/** The only fields that are offered and read. */
export const fieldNames = {
  individualFieldNames: Object.keys(individualFields),
  featuresetFieldNames: Object.keys(featuresetFields),
  organizationFieldNames: Object.keys(organizationFields),
}

/**
 * The own-property test keeps inherited names such as "constructor" from passing as fields.
 */
const among = (fields: Record<string, Reader>) => (name: string) => (Object.hasOwn(fields, name) ? fields[name] : undefined)

/** What reads a reference of each kind; nothing for a name that the kind doesn't have. */
const readers: Record<ReferenceKind, (name: string) => Reader | undefined> = {
  individual: among(individualFields),
  featureset: among(featuresetFields),
  organization: among(organizationFields),
  // An id that is no number becomes NaN, which equals no question's id, so there is no reader for
  // it.
  question: (id) => assessmentQuestion(Number(id)) && ((member) => latestAnswer(member, Number(id))),
  tag(id) {
    const tag = healthTags.find(id)
    // Evaluated only when a member is read, so tags must not refer to each other in a circle.
    return tag && ((member) => holdsFor(member, tag.Criteria))
  },
  label(id) {
    const label = biometricLabels.find(({ BiometricLabelID }) => BiometricLabelID === Number(id))
    return label && ((member) => label.holds(measurementsOf(member)))
  },
}

/** For criteria that were stored without a complaint. */
export const holdsFor = (member: Individual, criteria: string): boolean =>
  parseCriteria(criteria).holds(({ kind, name }) => readers[kind as ReferenceKind](name)?.(member))

/** Why criteria that may refer to these kinds can't be stored. */
export function criteriaComplaint(criteria: string, kinds: ReferenceKind[]) {
  try {
    const allowed = new Map(Object.entries(pick(readers, kinds)))
    // A name of a kind outside the given ones counts as unknown too, even if it exists. Only the
    // first such reference is reported; undefined means that the criteria can be stored.
    const unknown = parseCriteria(criteria).references.find(({ kind, name }) => !allowed.get(kind)?.(name))
    return unknown && `The criteria can not refer to ${unknown.kind}.${unknown.name}.`
  } catch (error) {
    // Unreadable criteria are the writer's mistake and become the complaint; other errors pass on
    // to the caller.
    if (error instanceof Unreadable) return error.message
    throw error
  }
}

/** A tag's column in My Health: the kind of the first question that its criteria name. */
export function columnOf(criteria: string) {
  // Without a question the id becomes NaN, nothing is found and the column is 'General'.
  const first = parseCriteria(criteria).references.find(({ kind }) => kind === 'question')
  return assessmentQuestion(Number(first?.name))?.WeightCategory || 'General'
}
