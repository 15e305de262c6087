declare module './endpoints' {
  interface Endpoints {
    /** Without `forDate` the current period of the plan. */
    'MyBenefits\\EarningsDetails': {
      params: { forDate?: string | number; cardView?: boolean }
      payload: { EarningsDetails?: object; hasActivities?: boolean }
    }
  }
}

export {}
