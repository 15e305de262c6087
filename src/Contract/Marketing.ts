import type { CrudEndpoint } from './Crud'

export interface Material {
  title: string
  photoURL: string
  /** Holds a query already. */
  docURL: string
  /** Stands above the document. */
  note?: string
  canShow: boolean
  canPreview: boolean
  canSave: boolean
  /** Names a way of showing it other than as a document. */
  customShowKey?: string
}

export interface GroupMaterials {
  FeatureSetID: number
  Name: string
  PlanID?: number | null
  /** By the category's name, one list for each slide. */
  templateCategories: Record<string, Material[][]>
}

export interface ListedQRCode {
  AppQRCodeIDLong: string
  FriendlyName: string
  Address: string
  /** Empty or 0 for a fixed code. */
  ValidForSeconds: number | null
}

export type MessageType = 'mobile' | 'sms'

export interface Communication {
  Type: MessageType
  /** Of a push alone, as is `GoToScreen`. */
  Title: string
  Message: string
  GoToScreen: 'dashboard' | 'history' | null
  /** In the caller's time zone. */
  SendAfter: string | null
}

export const longest = { Title: 50, Message: 140 }

/** The member picker's uses: those whom each type of message can reach. */
export const recipientLists: Record<MessageType, string> = { mobile: 'send-push', sms: 'send-sms' }

export const isComplete = ({ Type, Title, Message, GoToScreen }: Communication) =>
  !!Message?.trim() && (Type === 'sms' || (!!Title?.trim() && !!GoToScreen))

export interface SMSSend {
  SMSSendID: number
  SendDate: string
  FullName: string
  Phone: string
  Message: string
  Status: 'Scheduled' | 'Sent' | 'Stopped'
  SentBy: string
}

declare module './endpoints' {
  interface Endpoints {
    'Marketing\\GetMaterials': { params: object; payload: { featuresets: GroupMaterials[] } }
    'Marketing\\GetQRCodes': { params: object; payload: { qrlist: ListedQRCode[]; longbrandingid: string } }
    /** Gives how many of the chosen could be reached. */
    'Marketing\\SendMessages': { params: { communication: Communication; employeeIDs: number[] }; payload: { count: number } }
    'CRUD\\SMSSends': CrudEndpoint<SMSSend>
  }
}
