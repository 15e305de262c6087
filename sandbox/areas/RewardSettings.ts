/*
 * Shows and changes how a member's rewards are divided among the ways of payment, and links or
 * removes the bank account for direct deposits. The answers work on the one account that accountOf
 * gives for a member, which holds the split, the bank and whether setup is still needed. A new
 * split goes through faultOf before changeSplit may apply it. Changes to the split or the bank end
 * in saved, which brings the member's direct deposit flag up to date and asks for a new badge
 * count.
 */
import type { Individual } from '#contract/Menu'
import { IsValidRoutingNumber, paymentNotes, type FulfillmentPref, type PayoutShare } from '#contract/RewardSettings'
import { whileOffered } from '../accounts/products'
import { ok, refuse } from '../server/answers'
import { constants } from '../data/constants'
import { hasEscrow } from '../data/escrow'
import { disbursementTypes, fulfillmentTypes } from '../data/payoutTypes'
import { typeIDsOf, waysOf, waysToChoose } from '../data/payoutWays'
import { personByID } from '../data/people'
import { accountOf, changeSplit } from '../payouts/accounts'
import { day } from '../tools/dates'
import { opaqueID } from '../tools/ids'
import { sum } from '../plans/amounts'
import { individual } from '../server/who'

const { ACH, CharitableDonation } = constants.FulfillmentType
const { EFT } = constants.DisbursementType

const noEscrow = 'Your employer does not pay rewards into bank accounts.'

export const answers = whileOffered('AllowBenefit', {
  'RewardSettings\\GetSettings': (_, call) => {
    const member = individual(call)!
    const { split, bank, needsSetup } = accountOf(member)
    // The test is for the key, so a way saved with a share of 0 is still listed. The order is that
    // of disbursementTypes, not that of the saved split.
    const empPayPrefs = disbursementTypes
      .filter((way) => way.DisbursementTypeID in split)
      .map(({ FulfillmentTypeID, DisbursementTypeID, Type }) => ({
        FulfillmentTypeID,
        DisbursementTypeID,
        Type,
        DistributionPercentage: split[DisbursementTypeID]!,
        ...(FulfillmentTypeID === ACH && {
          DateStarted: bank?.since,
          APICustomerID: needsSetup ? '' : opaqueID('customer', member.EmployeeID),
        }),
      }))
    const charities = typesOfferedTo(member).filter((each) => each.FulfillmentTypeID === CharitableDonation)
    const paidOtherwise = [...new Set(waysOf(member).flatMap((each) => each.FilteredActivityTypeIDS))]
    return ok({ fulfillPrefs: choicesOf(member), empPayPrefs, charities, ActivityTypeIDsNotSet: paidOtherwise })
  },

  'RewardSettings\\SaveRewardSettings': ({ empPayPrefsArray: shares }, call) => {
    const member = individual(call)!
    // The whole list is checked before anything changes, so a refused save leaves the old split in
    // force.
    const fault = faultOf(shares, member)
    if (fault) return refuse(fault)
    // A list with type 3 at 100 becomes { 3: 100 }. Two entries of one type would collapse into
    // the later one here, which is why faultOf refuses duplicates.
    changeSplit(member, Object.fromEntries(shares.map((each) => [each.DisbursementTypeID, each.DistributionPercentage])))
    return saved(member)
  },

  'RewardSettings\\GetPaymentInfo': (_, call) => {
    const member = individual(call)!
    const { bank, needsSetup = false } = accountOf(member)
    if (!hasEscrow(member.EmployerID)) return ok({ hasescrow: 'false' })
    const wish = needsSetup ? paymentNotes.setUp : paymentNotes.linkAccount
    // With a bank linked, there is a note only if the bank has an issue. Without one, the note
    // asks for setup first and, once that is done, for linking an account.
    const note = bank ? bank.issue && `We can not pay into your bank account: ${bank.issue}` : wish
    return ok({ hasescrow: 'true', startsetup: needsSetup, fundingsourcename: bank?.name ?? '', note })
  },

  'RewardSettings\\StartPaymentInfo': (_, call) => {
    const member = individual(call)!
    if (!hasEscrow(member.EmployerID)) return refuse(noEscrow)
    // Written straight to the member's account: from then on GetPaymentInfo asks for a bank
    // account instead of setup, and GetSettings gives a customer ID.
    accountOf(member).needsSetup = false
    return ok()
  },

  'RewardSettings\\SavePaymentInfo': ({ type, routing, acct }, call) => {
    const member = individual(call)!
    const account = accountOf(member)
    // Any other type leaves `kind` false, which the check below refuses.
    const kind = type === 'checking' ? 'Checking' : type === 'savings' && 'Savings'
    // Both numbers must come as strings, since a number would lose its leading zeros. The routing
    // number has exactly 9 digits, the account number 4 to 17.
    const areNumbers = typeof routing === 'string' && typeof acct === 'string' && /^\d{9}$/.test(routing) && /^\d{4,17}$/.test(acct)
    if (!hasEscrow(member.EmployerID)) return refuse(noEscrow)
    // Number(acct) is 0 for an account number of zeros alone, such as "0000", which has passed the
    // pattern above.
    if (!kind || !areNumbers || !IsValidRoutingNumber(routing) || !Number(acct)) return refuse('The bank does not know this account.')
    // The numbers are the processor's to keep.
    account.bank = { name: `${kind} ending in ${acct.slice(-4)}`, since: day(0) }
    return saved(member)
  },

  'RewardSettings\\RemovePaymentInfo': (_, call) => {
    const member = individual(call)!
    if (!accountOf(member).bank) return refuse('No bank account is linked.')
    // Has to come before changeSplit, which is called with the unchanged split so that it settles
    // the balances with no bank linked.
    accountOf(member).bank = undefined
    // A deposit that an earlier split has left behind has nowhere to go now.
    changeSplit(member, accountOf(member).split)
    return saved(member)
  },
})

function typesOfferedTo(member: Individual) {
  const offered = waysToChoose(member).flatMap(typeIDsOf)
  return disbursementTypes.filter((each) => offered.includes(each.DisbursementTypeID))
}

/** One for each kind that the organisation offers, with the first of its ways. */
const choicesOf = (member: Individual) =>
  fulfillmentTypes.flatMap((kind): FulfillmentPref[] => {
    // The first match in the order of disbursementTypes stands for the whole kind; a kind without
    // an offered way yields an empty list and so drops out.
    const first = typesOfferedTo(member).find((each) => each.FulfillmentTypeID === kind.FulfillmentTypeID)
    return first ? [{ ...kind, DisbursementTypeID: first.DisbursementTypeID }] : []
  })

/** What was saved before may stay, also where it is no longer offered. */
function faultOf(shares: PayoutShare[], member: Individual) {
  if (!Array.isArray(shares)) return 'Your choices are missing.'
  const { split } = accountOf(member)
  const ids = shares.map((each) => each.DisbursementTypeID)
  const offered = typesOfferedTo(member).map((each) => each.DisbursementTypeID)
  // The order of the shares doesn't matter. For a saved { 1: 50, 3: 50 }, the same two shares
  // count as before, while { 1: 100 } fails on the number of entries. An empty list equals an
  // empty split.
  const isAsBefore =
    ids.length === Object.keys(split).length && shares.every((each) => split[each.DisbursementTypeID] === each.DistributionPercentage)
  if (!member.HasFulfillmentChoices && !isAsBefore) return 'Your employer decides how your rewards are paid.'
  if (!shares.length && !isAsBefore) return 'Please choose how you get your rewards. For a donation, choose a charity, too.'
  // The set is smaller than the list if an ID comes twice. An ID that is no longer offered passes
  // if the saved split has it, even with another percentage.
  if (new Set(ids).size < ids.length || ids.some((id) => !offered.includes(id) && !(id in split)))
    return 'One of your choices is not offered.'
  // The sum alone would not do: 101 and -1 add up to 100.
  if (shares.some(({ DistributionPercentage: share }) => !Number.isInteger(share) || share < 0))
    return 'Each share must be a whole percentage.'
  // An empty list gets this far only if the saved split is empty too, so its sum is not checked.
  // Without a fault the function returns undefined.
  if (shares.length && sum(shares, (each) => each.DistributionPercentage) !== 100) return 'Your shares must add up to 100%.'
}

/** The badge and the dashboard's task stay for as long as a direct deposit has nowhere to go. */
function saved(member: Individual) {
  const { bank, split } = accountOf(member)
  // A share of 0 for direct deposit counts like none. Somebody with 40% there and no bank gets
  // false; linking a bank or moving the share elsewhere makes it true. Members without a choice of
  // ways keep the flag they have.
  if (member.HasFulfillmentChoices) personByID(member.EmployeeID)!.HasDirectDepositSettings = !!bank || !split[EFT]
  return ok(undefined, { UpdateBadgeCount: true })
}
