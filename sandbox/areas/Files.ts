import { randomUUID } from 'node:crypto'
import { extname } from 'node:path'
import { ok, refuse, type Answers } from '../server/answers'
import { constants } from '../data/constants'
import { addPages } from '../pages/index'
import { noAccess } from '../tables/table'
import { isStaff } from '../server/who'

export const answers: Answers = {
  'Files\\Upload'({ kind, customFileName }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    const { file } = call.files
    if (!file || !constants[kind]?.AcceptableMimeTypes?.includes(file.type)) return refuse('Files of this type are not accepted.')
    // The address keeps the extension, by which a picture is told from a document.
    const extension = extname(file.name)
    const name = (customFileName || file.name).replace(/\.\w+$/, '') + extension
    const address = `/uploads/${randomUUID()}/${name.replace(/[^\w.-]+/g, '-')}`
    addPages({ [address]: () => ({ type: file.type, data: file.data }) })
    return ok({ address })
  },
}
