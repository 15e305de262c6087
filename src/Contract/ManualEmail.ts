import type { CrudEndpoint } from './Crud'
import type { GetEndpoint, SaveEndpoint } from './Workstation'

export interface MailTexts {
  Subject: string
  /** The body, in the Inky markup. */
  InkyContent: string
}

/** A one-off mail that staff send to chosen people. */
export interface ManualEmail extends MailTexts {
  ManualEmailID: number
  /** The sends that have left, and those that are still to leave. */
  SentCount?: number
  PlannedCount?: number
}

/** One mail to one person. Its times are those of US Central clocks, without a zone. */
export interface ManualEmailSend {
  ManualEmailSendID: number
  ManualEmailID: number
  /** Without a member or a time it never leaves. */
  EmployeeID: number | null
  SendAfter: string | null
  DateSent?: string | null
  /** At its time it didn't reach its member, who may have left. It stays where it is until somebody changes it. */
  IsMissed?: boolean
  FullName?: string
  Email?: string
}

/** The member picker's use. */
export const choosingRecipients = 'manual-email'

declare module './endpoints' {
  interface Endpoints {
    'CRUD\\ManualEmails': CrudEndpoint<ManualEmail>
    'Workstation\\GetManualEmail': GetEndpoint<ManualEmail>
    'Workstation\\SaveManualEmail': SaveEndpoint<ManualEmail>
    /** Both are HTML, as whom one acts as would get them. */
    'Workstation\\PreviewManualEmail': { params: MailTexts; payload: { subject: string; content: string } }
    /** Asked with `ManualEmailID`. */
    'CRUD\\ManualEmailSends': CrudEndpoint<ManualEmailSend>
    /** `leftOut` names those who get no send. */
    'Workstation\\AddManualEmailSends': {
      params: { ManualEmailID: number; orgID: number; Invitees: number[]; SendAfter: string }
      payload: { added: number; leftOut: string[] }
    }
  }
}
