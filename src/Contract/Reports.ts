/** What a report is asked for. Empty texts and lists stand for all. */
export interface ReportFilter {
  /** The first and the last day, as "YYYY-MM-DD". */
  start: string
  end: string
  featureSetID: string
  companyID: string
  selectedTags?: string[]
  selectedActivityTypeIDs?: number[]
}

export interface ReportSeries {
  name: string
  /** One value for each category. */
  data: (number | null)[]
  /** Names what the values count where a chart has several units. Each unit has its own stack, total and axis. */
  unit?: string
  /** How a value is written, as in "${value}". */
  format?: string
}

export interface ReportChartData {
  Categories: string[]
  Series: ReportSeries[]
}

declare module './endpoints' {
  interface Endpoints {
    'Reports\\GetDisbursements': { params: object; payload: unknown }
    /** Made-up figures for the page of samples. */
    'Samples\\GetReport': { params: ReportFilter; payload: { days: { Day: string; Walks: number }[]; rewards: ReportChartData } }
  }
}
