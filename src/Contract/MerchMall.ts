/** An order of merchandise. */
export interface MerchOrder {
  MerchOrderID: number
}

declare module './endpoints' {
  interface Endpoints {
    'MerchMall\\GetMerchOrderHistory': { params: object; payload: MerchOrder[] }
  }
}
