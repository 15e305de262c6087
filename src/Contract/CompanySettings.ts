import type { CrudEndpoint } from './Crud'
import type { Organization } from './Menu'

/** Who of our staff looks after an organisation or a partner. */
export interface SupportPref {
  /** Empty until one is stored. */
  CustomerSupportPrefID?: number | null
  AccountManagerEmployeeID?: number | null
}

export interface SupportSettings {
  SupportPref: SupportPref
  AccountManagers: { EmployeeID: number; FullName: string }[]
}

export interface OrganizationContact {
  OrganizationContactID: number
  EmployerID?: number
  Name: string
  Role: string
  Email: string
  Phone: string
}

export const deactivationNoticeDays = 30
export const tooEarlyToDeactivate = `Please choose a deactivation date that is at least ${deactivationNoticeDays} days from today.`

export interface SftpUser {
  UserName: string
  HomeDirectory: string
  SshPublicKeys: { SshPublicKeyId: string; DateImported: string }[]
}

/** Below the home directory. A folder has no date. */
export interface SftpFile {
  path: string
  dateModified?: string
}

declare module './endpoints' {
  interface Endpoints {
    /** With a logo it is an upload, in which the record travels as JSON text. The logo becomes the small one too. */
    'CompanySettings\\Profile\\SaveOrganization': {
      params: { organization: Organization | string; LargeLogoPathNew?: File; unifyapifileupload?: true }
      payload: Organization
    }
    'CompanySettings\\Profile\\GetSupportSettings': { params: object; payload: SupportSettings }
    'CompanySettings\\Profile\\SaveSupportPref': { params: { supportPref: SupportPref }; payload: SupportPref }
    'CRUD\\OrganizationContacts': CrudEndpoint<OrganizationContact>
    /** Takes the place of an earlier request. */
    'CompanySettings\\Deactivate\\RequestDeactivation': { params: { deactivationDate: string }; payload: undefined }

    'CompanySettings\\Sftp\\GetUser': { params: object; payload: { awsUser: SftpUser | null } }
    'CompanySettings\\Sftp\\CreateUser': { params: { sshkey: string }; payload: undefined }
    'CompanySettings\\Sftp\\AddKey': { params: { sshkey: string }; payload: undefined }
    'CompanySettings\\Sftp\\RemoveKey': { params: { sshPublicKeyId: string }; payload: undefined }
    'CompanySettings\\Sftp\\GetFiles': { params: object; payload: SftpFile[] }
  }
}
