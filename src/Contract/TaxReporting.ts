export interface CustomerTaxReportPreference {
  /** Empty while the organisation has none. */
  CustomerTaxReportPreferenceID?: number | null
  /** Addresses between commas or semicolons. */
  TaxReportRecipientTo?: string | null
  TaxReportRecipientCC?: string | null
  Frequency?: string | null
  ReferenceDate?: string | null
  /** The schedule in words, as markup. */
  ScheduleNote?: string
}

export const longestRecipients = 100

/** Of the constants' `Schedules`, those that repeat by themselves. */
export const frequenciesAmong = (schedules: string[]) => schedules.filter((name) => name !== 'manual' && name !== 'none')

declare module './endpoints' {
  interface Endpoints {
    'CompanySettings\\TaxReporting\\GetSettings': { params: object; payload: CustomerTaxReportPreference }
    'CompanySettings\\TaxReporting\\SaveSettings': { params: { taxReportSettings: CustomerTaxReportPreference }; payload: undefined }
  }
}
