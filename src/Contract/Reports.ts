declare module './endpoints' {
  interface Endpoints {
    'Reports\\GetDisbursements': { params: object; payload: unknown }
  }
}

export {}
