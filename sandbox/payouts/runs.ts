import { addressesIn } from '#contract/emails'
import { traitsOf } from '#contract/Fulfillment'
import { disbursements, type DisbursementRecord } from '../data/disbursements'
import { dollarsOf, hasFailed } from '../data/payoutAccounts'
import { kindOf, typeByID } from '../data/payoutTypes'
import { companyOf, typeIDsOf, type Fulfillment } from '../data/payoutWays'
import { membersOf } from '../data/people'
import { planOf } from '../data/plans'
import { inDollars, sum } from '../plans/amounts'
import { remembered } from '../server/state'
import { sendMail } from '../shares/mails'
import { day } from '../tools/dates'
import { groupBy } from '../tools/groupBy'
import { addPayment, balancesOf, hasOpenBank, isPaidBy, payeeOf, paymentsTo } from './accounts'
import { payoutFile } from './files'
import { inWords, settlementOf } from './schedules'

/** Above the ids of the samples and of the mall's orders, which are payments too. */
const lastPayment = remembered(() => ({ id: 9_000_000 }))

/** With null, the whole organisation. */
export const membersOfGroup = (EmployerID: number, FeatureSetID: number | null) =>
  membersOf(EmployerID).filter((each) => !FeatureSetID || each.FeatureSetID === FeatureSetID)

/**
 * Pays the members' balances on a fulfilment, and gives how many members that were. Where none has one, nothing is recorded.
 * A direct deposit waits for as long as its member has no open bank account, and points for as long as they are worth no cent.
 */
export function runDisbursement(way: Fulfillment) {
  const owed = membersOfGroup(way.EmployerID, way.FeatureSetID)
    .filter((member) => isPaidBy(member, way) && (!kindOf(way)!.IsDirectDepositType || hasOpenBank(member)))
    .map((member) => ({
      member,
      balances: balancesOf(member).filter((each) => inDollars(each.Balance, planOf(member)) > 0 && each.DisbursementTypeID in way.defaults),
    }))
    .filter(({ balances }) => balances.length)
  if (!owed.length) return 0

  const today = day(0)
  const disbursement = disbursements.add(disbursementOf(way, today))
  const settled = { DateSettled: settlementOf(way, today), DateSettledAccurate: !!way.settings.SettlementOffsetAccurate }
  for (const { member, balances } of owed)
    for (const { DisbursementTypeID, Type, Balance } of balances)
      addPayment(member, {
        EmployeePaymentID: ++lastPayment.current.id,
        DisbursementID: disbursement.ID,
        DisbursementTypeID,
        DisplayName: Type,
        PaymentDate: today,
        Amount: Balance,
        IsDeletable: true,
        ...settled,
      })
  makeFile(disbursement, way)
  deliver(disbursement, way)
  return owed.length
}

/** Donations go to several charities, and have no file. */
export function disbursementOf(way: Fulfillment, DisbursementDate: string): Omit<DisbursementRecord, 'ID'> {
  const { IsCharityType, IsDirectDepositType, Name } = kindOf(way)!
  const type = IsCharityType ? undefined : typeByID(typeIDsOf(way)[0])!.Type
  const DisbursementTypeName = IsDirectDepositType ? 'EFT' : (type ?? '')
  const company = companyOf(way)
  const title = `${type ?? Name}${company ? ` for Company ID ${company}` : ''}, ${inWords(DisbursementDate)}`
  const nameIn = (turn: number) => (turn > 1 ? `${title} (${turn})` : title)
  const ofDay = disbursements.current.filter((each) => each.EmployerID === way.EmployerID && each.DisbursementDate === DisbursementDate)
  const isTaken = (turn: number) => {
    const { filename } = payoutFile(way, DisbursementDate, [], turn)
    return ofDay.some((each) => each.Name === nameIn(turn) || (DisbursementTypeName && each.file?.filename === filename))
  }
  let Turn = 1
  while (isTaken(Turn)) Turn++
  return {
    EmployerID: way.EmployerID,
    CustomerFullfillmentPrefID: way.CustomerFulfillmentPrefID,
    DisbursementDate,
    Turn,
    Name: nameIn(Turn),
    DisbursementTypeName,
  }
}

/** Whom a disbursement has paid, each with their payments of it. */
export const paymentsOf = ({ ID, EmployerID }: DisbursementRecord) =>
  membersOf(EmployerID)
    .map((member) => ({ member, payments: paymentsTo(member).filter((each) => each.DisbursementID === ID) }))
    .filter(({ payments }) => payments.length)

export function makeFile(disbursement: DisbursementRecord, way: Fulfillment) {
  if (!disbursement.DisbursementTypeName) return
  const booked = paymentsOf(disbursement).flatMap(({ member, payments }) =>
    payments.map((each) => ({ payee: payeeOf(member, way), Amount: hasFailed(each) ? 0 : dollarsOf(each) })),
  )
  // A second line of one employee might take the place of the first.
  const lines = [...groupBy(booked, (each) => each.payee)]
    .map(([payee, own]) => ({ ...payee, Amount: sum(own, (each) => each.Amount) }))
    .filter(({ Amount }) => Amount)
  disbursement.file = payoutFile(way, disbursement.DisbursementDate, lines, disbursement.Turn)
  disbursement.IsFileOutdated = false
}

/** Tells the recipients, where the delivery method has any. The sandbox attaches and places no file. */
export function deliver({ Name }: DisbursementRecord, way: Fulfillment) {
  const { settings } = way
  if (!traitsOf({ FulfillmentType: kindOf(way), CurrentOrFutureCustomerPref: settings }).isMailed) return
  for (const to of [settings.DisbursementRecipientTo, settings.DisbursementRecipientCC].flatMap(addressesIn))
    sendMail({ to, subject: `Your disbursement file: ${Name}`, text: 'The file with the rewards to pay is ready.' })
}
