/*
 * Puts a fulfilment into the form that clients get, joining the stored record with what is derived
 * from it: its kind and types, the company, and the note and days of its schedule.
 * `fulfillmentAsSent` brings these together from the data and schedule helpers at each call, so
 * the derived values are not kept in the settings.
 */
import type { CustomerFulfillmentPref, DisbursementType } from '#contract/Fulfillment'
import { kindOf, typeByID, type PayoutType } from '../data/payoutTypes'
import { companyOf, typeIDsOf, type Fulfillment } from '../data/payoutWays'
import { lastRunOf, nextRunOf, scheduleNoteOf } from './schedules'

/** A fulfilment has one set of settings, whose key follows from its own. */
export const settingsKeyOf = (way: Fulfillment) => 5000 + way.CustomerFulfillmentPrefID

/**
 * The flags are asked in this order, and what has none of them counts as charity. A payroll gives
 * `CustomerPayrollPrefID`.
 */
function keyNameOf(way: Fulfillment) {
  const { IsPayrollType, IsDirectDepositType, IsMerchType } = kindOf(way)!
  return `Customer${IsPayrollType ? 'Payroll' : IsDirectDepositType ? 'DirectDeposit' : IsMerchType ? 'Merch' : 'Charity'}PrefID` as const
}

export const typeAsSent = (type: PayoutType): DisbursementType => ({ ...type, FulfillmentType: kindOf(type)! })

export function fulfillmentAsSent(way: Fulfillment, forStaff: boolean): CustomerFulfillmentPref {
  const { CustomerFulfillmentPrefID, FeatureSetID, FulfillmentTypeID, PayTerminated, BaseUnitID, settings } = way
  const { Schedule, ReferenceDate, StartDate, DeliveryMethodArgs } = settings
  const format = typeByID(settings.DisbursementTypeID)
  // In the settings, the derived fields follow the spread so that they win over stored ones of the
  // same name. `DeliveryMethodArgs` is there again for the same reason: for anyone but staff,
  // undefined replaces the stored value.
  return {
    CustomerFulfillmentPrefID,
    FeatureSetID,
    FulfillmentTypeID,
    FulfillmentType: kindOf(way)!,
    PayTerminated,
    BaseUnitID,
    CustomerFulfillmentFilters: way.FilteredActivityTypeIDS.map((ActivityTypeID) => ({ ActivityTypeID })),
    DefaultEmployeePaymentPrefs: typeIDsOf(way).map((id) => ({
      DisbursementTypeID: id,
      DisbursementType: typeAsSent(typeByID(id)!),
      DistributionPercentage: way.defaults[id]!,
    })),
    CurrentOrFutureCustomerPref: {
      ...settings,
      [keyNameOf(way)]: settingsKeyOf(way),
      EmployerCodeSimple: companyOf(way),
      DisbursementType: format && typeAsSent(format),
      DeliveryMethodArgs: forStaff ? DeliveryMethodArgs : undefined,
      ScheduleNote: Schedule ? scheduleNoteOf(Schedule, ReferenceDate || StartDate) : '',
      LastDisbursementDate: lastRunOf(way) ?? null,
      NextDisbursementDate: nextRunOf(way) ?? null,
    },
  }
}
