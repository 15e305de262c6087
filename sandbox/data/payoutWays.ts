import { allCompanies, type CustomerFulfillmentPref, type CustomerPref } from '#contract/Fulfillment'
import type { Individual } from '#contract/Menu'
import { remembered } from '../server/state'
import { records } from '../tables/records'
import { day } from '../tools/dates'
import { constants } from './constants'
import { largeOrganization, organizationOf, organizationWithoutEscrow } from './organizations'
import { foodBank, healthSavings, payroll, payrollType, reading, reimbursement, trails, typeByID } from './payoutTypes'

const { ACH, CharitableDonation, RewardMall } = constants.FulfillmentType
const { CatalogAPI, EFT } = constants.DisbursementType

/** Percent by DisbursementTypeID. */
export type Shares = Record<number, number>

type Kept = 'CustomerFulfillmentPrefID' | 'FeatureSetID' | 'FulfillmentTypeID' | 'PayTerminated' | 'BaseUnitID'

/** A fulfilment as the server keeps it. */
export interface Fulfillment extends Pick<CustomerFulfillmentPref, Kept> {
  EmployerID: number
  FilteredActivityTypeIDS: number[]
  settings: CustomerPref
  /** Its part of the default split. It pays to these types and to no others. */
  defaults: Shares
}

export const fulfillments = records('CustomerFulfillmentPrefID', (): Fulfillment[] => [])

export const fulfillmentsOf = (EmployerID: number | undefined) => fulfillments.current.filter((each) => each.EmployerID === EmployerID)

export const typeIDsOf = ({ defaults }: Fulfillment) => Object.keys(defaults).map(Number)
export const hasEnded = ({ settings }: Fulfillment) => !!settings.EndDate && settings.EndDate < day(0)

/** The company ID that a payroll is for, unless it is for all. */
export const companyOf = ({ settings: { EmployerCode } }: Fulfillment) => (EmployerCode === allCompanies ? null : EmployerCode)

type Member = Pick<Individual, 'EmployerID' | 'FeatureSetID'> & { UniqueCompanyID?: string }

const ofGroup = ({ EmployerID, FeatureSetID }: Member) =>
  fulfillmentsOf(EmployerID).filter((each) => (each.FeatureSetID ?? FeatureSetID) === FeatureSetID)

export const isForCompany = ({ settings }: Fulfillment, UniqueCompanyID: string) =>
  [allCompanies, UniqueCompanyID].includes(settings.EmployerCode ?? allCompanies)

/** The fulfilments that serve a member now, or are about to; of a user group, those of all its companies. */
export const waysOf = (member: Member) =>
  ofGroup(member).filter((each) => !hasEnded(each) && (member.UniqueCompanyID === undefined || isForCompany(each, member.UniqueCompanyID)))

/** One that is limited to some activities is not the member's to choose. */
export const waysToChoose = (member: Member) => waysOf(member).filter((each) => !each.FilteredActivityTypeIDS.length)

/** Whether a deactivated member still gets what waits on ways of this kind. */
const hasAfterwards = (FulfillmentTypeID: number) => (member: Member) =>
  waysOf(member).some((each) => each.FulfillmentTypeID === FulfillmentTypeID && !!each.PayTerminated)
export const hasMallAfterwards = hasAfterwards(RewardMall)
export const hasDepositAfterwards = hasAfterwards(ACH)

export const hasChoices = (member: Member) => new Set(waysToChoose(member).map((each) => each.FulfillmentTypeID)).size > 1

/**
 * Fulfilments of one type are one way to a member. The share of one that has ended, is for another company, or pays by a type that
 * can't arrive goes to the same type, or to one of the same kind, or to the first that is left.
 */
export function defaultSplitOf(member: Member, canArrive: (DisbursementTypeID: number) => boolean): Shares {
  const kindOfType = (id: number) => typeByID(id)?.FulfillmentTypeID
  const types = [...waysToChoose(member), ...waysOf(member)].flatMap(typeIDsOf)
  const left = types.some(canArrive) ? types.filter(canArrive) : types
  const split: Shares = {}
  for (const way of ofGroup(member))
    for (const id of typeIDsOf(way).filter((each) => way.defaults[each])) {
      const heir = left.find((each) => each === id) ?? left.find((each) => kindOfType(each) === kindOfType(id)) ?? left[0]
      if (heir) split[heir] = (split[heir] ?? 0) + way.defaults[id]!
    }
  return split
}

export type SampleWay = Pick<Fulfillment, 'FulfillmentTypeID' | 'settings' | 'defaults'> & Partial<Fulfillment>

export const payrollWay = (format: number, share: number, settings: CustomerPref = {}): SampleWay => ({
  FulfillmentTypeID: payrollType,
  defaults: { [format]: share },
  settings: {
    EmployerCode: allCompanies,
    DisbursementTypeID: format,
    DeliveryMethod: 'EmailFile',
    DisbursementRecipientTo: 'payroll@example.com',
    SettlementOffsetDays: 10,
    ...settings,
  },
})
export const depositWay = (share = 0): SampleWay => ({
  FulfillmentTypeID: ACH,
  defaults: { [EFT]: share },
  settings: { SettlementOffsetDays: 3, SettlementOffsetAccurate: false },
})
export const mallWay = (share = 0): SampleWay => ({
  FulfillmentTypeID: RewardMall,
  defaults: { [CatalogAPI]: share },
  settings: { Schedule: null, ReferenceDate: null },
})

/** All four kinds; whoever has chosen nothing is paid through the payroll. */
const usualWays = (ofPayroll?: CustomerPref): SampleWay[] => [
  payrollWay(payroll, 100, ofPayroll),
  depositWay(),
  mallWay(),
  {
    FulfillmentTypeID: CharitableDonation,
    defaults: { [foodBank]: 0, [trails]: 0, [reading]: 0 },
    settings: { Schedule: 'quarterly', TaxContributionEntity: 'employee' },
  },
]

/** Gives a sample organisation its fulfilments, unless it has some. They run on the first of each month if they don't say otherwise. */
export function addFulfillments(EmployerID: number, ways = usualWays()) {
  const StartDate = `${parseInt(day(0)) - 2}-01-01`
  const usual = { Schedule: 'monthly', StartDate, ReferenceDate: StartDate, SettlementOffsetAccurate: true, ActivityCutoffDays: 0 }
  if (fulfillmentsOf(EmployerID).length) return []
  return ways.map((way) =>
    fulfillments.add({
      EmployerID,
      FeatureSetID: null,
      PayTerminated: false,
      BaseUnitID: null,
      FilteredActivityTypeIDS: [],
      ...way,
      settings: { ...usual, ...way.settings },
    }),
  )
}

remembered(() => {
  addFulfillments(
    1,
    usualWays({
      DeliveryMethod: 'PlaceKestrovaS3SFTPFileAndNotify',
      DeliveryMethodArgs: 'user=brightwater;folder=/inbound/payroll',
      DisbursementRecipientTo: 'payroll@brightwater.test,finance@brightwater.test',
      DisbursementRecipientCC: 'people@brightwater.test',
      CompanyName: organizationOf(1)!.Organization,
      DeductionCode: 'WELL',
      ActivityCutoffDays: 2,
      MaxPayout: 150,
      MaxPayoutTimespan: 'month',
      MaxPayoutAccrued: true,
    }),
  )
  addFulfillments(4, [
    ...usualWays(),
    payrollWay(healthSavings, 0),
    { ...payrollWay(reimbursement, 0, { DeductionCode: 'EXP' }), FilteredActivityTypeIDS: [9, 10] },
  ])
  for (const EmployerID of [organizationWithoutEscrow, largeOrganization]) addFulfillments(EmployerID)
  for (const EmployerID of [2, 3, 5]) addFulfillments(EmployerID, [payrollWay(payroll, 100)])
  return {}
})
