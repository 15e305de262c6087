import type { Place } from './Places'

export interface MerchCategory {
  MerchCategoryID: number
  Name: string
}

export interface MerchItem {
  MerchItemID: number
  Name: string
  /** Markup. */
  Description?: string
  CategoryName?: string
  Brand?: string
  Model?: string
  /** In the member's reward unit. */
  convertedPrice: number
  Image300?: string
  Image150?: string
  Options?: { id: number | string; name: string }[]
  /** It is shipped. */
  AddressRequired?: boolean
}

/** Whether a member can order, and with how much. */
export interface MerchBaseData {
  allowed?: boolean
  /** The organisation has the account from which orders are paid. */
  escrowSet?: boolean
  availableBalance?: number | string
  formattedBalance?: string
  pendingBalance?: number
  formattedPendingBalance?: string
  /** The member's last day, where nobody who has left orders anything. */
  PaidUntil?: string
  Categories?: MerchCategory[]
}

export interface EmployeeAddress {
  EmployeeAddressID: number | string
  /** Its label in a list. */
  Description: string
  FirstName: string
  LastName: string
  Street: string
  Street2?: string
  City: string
  State: string
  ZipCode: string
}

/** What was typed, and the parts of the place that was chosen for `streetRaw`. */
export type NewAddress = Record<
  'firstName' | 'lastName' | 'streetRaw' | 'street2' | 'street' | 'city' | 'state' | 'zip' | 'country',
  string
>

export interface PlacePrediction {
  description: string
  place_id: string
}

export interface MerchFulfillmentMeta {
  key: string
  value: string
  uri?: string
}

/** A shipment or an issued code, as the supplier reports it. */
export interface MerchFulfillment {
  fulfillment_date: string
  metadata?: { Meta?: MerchFulfillmentMeta[] }
}

/** An order of merchandise. */
export interface MerchOrder {
  MerchOrderID: number
  /** The supplier's number, status and whole record. */
  APIOrderID: string
  APIStatus: string
  APIStatusFull?: { fulfillments?: { Fulfillment?: MerchFulfillment[] } }
  DateAdded: string
  DisplayPrice: string
  Quantity: number
  OptionsID?: number | string | null
  MerchItem: MerchItem
  EmployeeAddress?: EmployeeAddress
}

export type MerchSort = 'APIPopularity asc' | 'Name asc' | 'Name desc' | 'Price asc' | 'Price desc'

export interface MerchSearch {
  searchTerm: string
  /** The whole records, whatever the name says. */
  categoryIDs?: MerchCategory[]
  belowBalance?: boolean
  sort: MerchSort
}

/** Stands for the service's own address, where nothing is shipped. */
export const noAddress = '1'

declare module './endpoints' {
  interface Endpoints {
    'MerchMall\\RenderItems': { params: object; payload: MerchBaseData }
    /** Pages count from 1. */
    'MerchMall\\GetMerchItems': {
      params: MerchSearch & { page: number; limit: number }
      payload: { MerchItems?: MerchItem[]; TotalPages?: number }
    }
    'MerchMall\\GetMerchItemDetails': {
      params: { merchItemID: string; getBaseData: boolean }
      payload: { Item: MerchItem; baseData?: MerchBaseData }
    }

    'MerchMall\\GetShoppingList': { params: object; payload: MerchItem[] }
    'MerchMall\\AddMerchToShoppingList': { params: { merchItemID: number; optionsID?: string }; payload: undefined }
    'MerchMall\\ToggleShoppingListAutoOrder': { params: { merchItemID: number; turnOn: boolean }; payload: undefined }
    'MerchMall\\ClearMerchShoppingList': { params: object; payload: undefined }

    'MerchMall\\GetEmployeeAddresses': { params: object; payload: EmployeeAddress[] }
    'MerchMall\\AddressAutocomplete': { params: { input: string }; payload: { predictions: PlacePrediction[] } }
    'MerchMall\\GeocodeFromPlaceID': { params: { placeID: string }; payload: Place }
    'MerchMall\\SaveNewEmployeeAddress': { params: { address: NewAddress; geocode: Place }; payload: undefined }

    /** Staff's ad hoc and gift orders are not paid from the member's balance. */
    'MerchMall\\PlaceMerchOrder': {
      params: { merchItemID: number; addressID: number | string; quantity: number; merchOptionID?: string; adhoc?: true; gift?: true }
      payload: undefined
    }
    'MerchMall\\GetMerchOrderHistory': { params: object; payload: MerchOrder[] }
    /** Staff ask the supplier anew. */
    'MerchMall\\RefreshMerchOrderData': { params: { merchOrderID: number }; payload: undefined }
  }
}
