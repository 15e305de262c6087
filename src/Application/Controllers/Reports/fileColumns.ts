/*
 * Supplies the columns for sent files and for file preferences, so that the activity and biometric
 * grids stay alike. Callers add what is their own: extra columns after the file name, or the key
 * column of their table. The casts are needed for the generic row type, and they also keep the
 * compiler from reporting a misspelt field.
 */
import { asFlag, asMoment, asNumber } from '#app/Services/Grid/columnKinds'
import type { AnyColumn } from '#app/Services/Grid/Grid/types'
import type { FilePref, SentFileRow } from '#contract/Reports'

// What the grids about activity files and biometric files share.

export const sentFileColumns = <Row extends SentFileRow>(...own: AnyColumn<Row>[]) =>
  [
    { field: 'FileName', headerName: 'File', minWidth: 180 },
    ...own,
    { field: 'DateAdded', headerName: 'Sent', ...asMoment, sort: 'desc' },
    { field: 'Uploader', headerName: 'Sent By', minWidth: 190 },
    { field: 'Status', minWidth: 160 },
    { field: 'AdditionCount', headerName: 'Added', ...asNumber },
    { field: 'ErrorCount', headerName: 'Errors', ...asNumber },
  ] as AnyColumn<Row>[]

/**
 * The key is passed in because its field differs by table, as with ActivityFilePrefID and
 * BiometricFilePrefID.
 */
export const filePrefColumns = <Row extends FilePref>(key: AnyColumn<Row>) =>
  [
    key,
    { field: 'FileNamePattern', headerName: 'File Name Pattern', minWidth: 180 },
    { field: 'Delimiter', width: 110 },
    { field: 'HasHeaderRow', headerName: 'Header Row', ...asFlag },
    { field: 'MemberColumn', headerName: 'Member Column' },
    { field: 'NotifyEmail', headerName: 'Notify', minWidth: 190 },
    { field: 'IsActive', headerName: 'Active', ...asFlag },
  ] as AnyColumn<Row>[]

/**
 * A function, so that each new row gets an object of its own.
 */
export const newFilePref = () => ({ HasHeaderRow: true, IsActive: true })
