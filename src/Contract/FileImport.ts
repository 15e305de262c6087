/** What a file of activities or of employees may end in, in lower case. */
export const importExtensions = ['csv', 'xls', 'xlsx', 'txt', 'dat']

/** The `DisplayName` of a column that is not imported. */
export const ignoredColumn = 'Ignored'

export interface FileColumn {
  NameInFile: string
  /** The field that it maps to. */
  DisplayName: string
}

/** How the server reads a file: its columns in order, and some of its rows. */
export interface FilePreview {
  HeaderCols: FileColumn[]
  PreviewRows: string[][]
}

/** How far the check of a file's rows has come. */
export type FileStatus = 'processing' | 'succeeded' | 'failed'
