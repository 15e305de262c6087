/*
 * Stores an uploaded file and answers with its address; staff may upload for every kind,
 * administrators only for their organisation, and a missing address means that the type was
 * refused.
 */
import { ok, refuse, type Answers } from '../server/answers'
import { isAdmin, isStaff } from '../server/who'
import { storeUpload, wrongType } from '../shares/uploads'
import { noAccess } from '../tables/table'

export const answers: Answers = {
  'Files\\Upload'({ kind, customFileName }, call) {
    if (!isStaff(call) && !(kind === 'Organization' && isAdmin(call))) return refuse(noAccess)
    const address = storeUpload(call.files.file, kind, customFileName)
    return address ? ok({ address }) : refuse(wrongType)
  },
}
