/*
 * Saves a file that came as a server reply. isFile tells such a reply from ordinary JSON; save
 * settles the name and reads the content, and write then asks for permission and opens the file. A
 * missing name or a failed read rejects to the caller, while trouble in write ends in an alert.
 */
import { Settings } from '#app/page-globals/Settings'
import { service } from '#framework/modules'
import { files } from '#platform/files'
import { readFile } from '#platform/http'

/** A refused download comes as an ordinary reply instead. */
export const isFile = ({ headers }: Response) =>
  headers.has('Content-Disposition') || !headers.get('Content-Type')?.startsWith('application/json')

/** Saves and opens the file; the call doesn't wait for that. */
export async function save(answer: Response, givenName: string | undefined, context: AbortSignal): Promise<undefined> {
  // Slashes would make folders of the name, so "a/b.pdf" becomes "a_b.pdf". An empty given name
  // falls back to the header's.
  const name = (givenName || nameFrom(answer))?.replace(/[\\/]/g, '_')
  if (!name) throw new Error('The download has no file name.')
  const content = await readFile(answer)
  if (!context.aborted) void write(name, content, answer.headers.get('Content-Type') ?? '')
}

function nameFrom({ headers }: Response) {
  // `filename="a;b.pdf"` fills quoted; `filename=a.pdf; size=1` fills bare, up to the semicolon.
  // Without the header both are undefined, and save throws.
  const [, quoted, bare] = /filename=(?:"([^"]*)"|([^;\r\n]*))/i.exec(headers.get('Content-Disposition') ?? '') ?? []
  return quoted ?? bare
}

async function write(name: string, content: Blob, type: string) {
  if (!(await mayWrite())) {
    service('UI').ShowAlert(
      'Sorry, we were unable to download file. Please go to your permissions settings and make sure Kestrova has permission to write files before trying again.',
    )
    return
  }
  try {
    await files.saveAndOpen(name, content, type)
  } catch {
    service('UI').ShowAlert('Downloaded file could not be opened. Please try again.')
  }
}

const mayWrite = () => new Promise<boolean>((resolve) => void Settings.FilePermissionsCheck(resolve))
