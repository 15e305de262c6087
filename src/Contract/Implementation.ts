import type { CrudEndpoint } from './Crud'
import type { OrganizationStatus } from './Menu'

/** One step of an organisation's set-up. */
export interface ImplementationTask {
  ImplementationTaskID: number
  EmployerID: number
  Category: string
  /** "Available" can be done now, "Completed" is done; staff may write any other. */
  Status: string
  SortOrder: number | null
  Text: string
  /** Markup. */
  Subtext: string
  CompletionDate: string | null
  CompletedByText: string
  /** The organisation's administrators may mark it completed. */
  UserCompletable: boolean
  /** Set for a task that completes itself. */
  AutoCompleteAction: string
}

export interface OrganizationStatusRow extends OrganizationStatus {
  OrganizationStatusID: number
  EmployerID: number
}

declare module './endpoints' {
  interface Endpoints {
    'Implementation\\GetTasks': { params: object; payload: ImplementationTask[] }
    'Implementation\\CompleteTask': { params: { implementationTaskID: number }; payload: undefined }
    /**
     * Takes the place of a go-live that is already scheduled. With `clearHistory` the server deletes that morning what
     * everybody did during the trial, with the rewards for it.
     */
    'Implementation\\SetGoLive': { params: { goliveDate: string; clearHistory: boolean }; payload: undefined }
    /** Both are for our own staff. */
    'CRUD\\ImplementationTasks': CrudEndpoint<ImplementationTask>
    'CRUD\\OrganizationStatuses': CrudEndpoint<OrganizationStatusRow>
  }
}
