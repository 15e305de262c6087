const isWritten = (member: unknown) => !['undefined', 'function', 'symbol'].includes(typeof member)

/** Nothing to see: no value, the empty text, a list without values or a record without members. 0 and false are values. */
export function isEmpty(value: unknown): boolean {
  if (value === null || value === undefined || value === '') return true
  if (Array.isArray(value)) return value.every((element) => element === null || element === undefined)
  if (typeof value !== 'object' || value instanceof Blob || 'toJSON' in value) return false
  return !Object.values(value).some(isWritten)
}

/** What screens and tables note on records for themselves. */
export const bookkeeping = ['$$hashKey', '_settings', '_params', 'prevParamsMemento']

/** Removes these notes and all operations in place, at every depth. */
export function deleteObjectMethods(record: object) {
  const members = record as Record<string, unknown>
  for (const [name, member] of Object.entries(members)) {
    if (bookkeeping.includes(name) || typeof member === 'function') delete members[name]
    else if (typeof member === 'object' && member) deleteObjectMethods(member)
  }
}

/** The editor's own record, in which `s3-file` keeps what is to be uploaded. */
export interface FileManager {
  newFile?: File | null
  customFileName?: string | null
}

/** The parameters of a call with the chosen file beside them, or just as they are when none was chosen. */
export function setS3UploaderParams(
  paramsArray: Record<string, unknown>,
  fileManager?: FileManager | null,
  customManagerName?: string,
  customNewFileName?: string,
): Record<string, unknown> {
  if (!fileManager || isEmpty(fileManager.newFile)) return paramsArray
  return {
    ...Object.fromEntries(Object.entries(paramsArray).map(([name, value]) => [name, JSON.stringify(value)])),
    [customManagerName || 'fileManager']: JSON.stringify(fileManager),
    [customNewFileName || 'newFile']: fileManager.newFile,
    unifyapifileupload: true,
  }
}
