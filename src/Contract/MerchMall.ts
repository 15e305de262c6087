/** An order of merchandise. */
export interface MerchOrder {
  MerchOrderID: number
}

export interface MerchMallEndpoints {
  'MerchMall\\GetMerchOrderHistory': { params: object; payload: MerchOrder[] }
}
