import type { CrudEndpoint } from './Crud'
import type { BaseUnit } from './AddActivity'
import type { DocRequirement } from './DocRequirements'
import type { ConditionOperatorInfo, Plan, PlanObjectID, RecordingMethods, StoredIPAT } from './Plan'
import type { GetEndpoint, SaveEndpoint } from './Workstation'

/** A named plan from which others start. */
export interface PlanTemplate {
  PlanTemplateID: number
  Name: string
  Description: string
  PlanID: number
  Plan?: Plan
}

export interface EditorLists {
  AllPlanTemplates: Pick<PlanTemplate, 'PlanID' | 'Name'>[]
  /** Both by their ids. */
  AllConditionOperators: Record<string, ConditionOperatorInfo>
  AllDocRequirements: Record<string, DocRequirement>
  /** By ActivityTypeID: what documents of this type usually must show. */
  DefaultDocPlanIPATs: Record<string, Pick<StoredIPAT, 'ActivityTypeID' | 'IPATDocRequirements'>>
  PossiblePlanBaseUnits: BaseUnit[]
  /** The one among them that is points. */
  PointsUnitID: number
  MinimumSecondOptions: { value: number; label: string }[]
}

/** In the order in which an entry names them. */
export const recordingLabels: Record<keyof RecordingMethods, string> = {
  AllowSelfReportedActivity: 'Self Reporting',
  AllowPeerReportedActivity: 'Peer Reporting',
  AllowAdminReportedActivity: 'Admin Reporting',
  AllowDeviceReportActivity: 'Apps & Devices',
  AllowGeoLocateActivity: 'Geo-location',
  AllowQRCodeActivity: 'QR Codes',
  AllowDocUploadActivity: 'Doc Upload',
  AllowSystemReportedActivity: 'System Reporting',
  AllowThirdPartyReportedActivity: 'Third Party Reporting',
}

declare module './endpoints' {
  interface Endpoints {
    'CRUD\\PlanTemplates': CrudEndpoint<PlanTemplate>
    'Workstation\\GetPlanTemplate': GetEndpoint<PlanTemplate>
    'Workstation\\SavePlanTemplate': SaveEndpoint<PlanTemplate>
    'Plans\\GetEditorLists': { params: object; payload: EditorLists }
    /** Staff get any plan, everybody else the templates and their organisation's. A plan is saved with the record that holds it. */
    'Plans\\GetPlan': { params: { planID: PlanObjectID }; payload: Plan }
    /** For the page of samples; without `planID` it becomes a new plan. */
    'Samples\\SavePlan': { params: { planID?: PlanObjectID; plan: Plan }; payload: Plan }
  }
}
