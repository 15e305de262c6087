import type { EndpointName, ParamsOf } from '#contract/endpoints'
import { importExtensions } from '#contract/FileImport'
import { service } from '#framework/modules'
import { RequestFailure } from '#platform/http'
import { reportOnly } from '../MobileUnifyAPI/failures'

/** What is wrong with the files of a file field; the empty text if nothing is. */
export async function choiceError(files: File[]) {
  if (files.length !== 1) return 'Please choose a file to upload'
  const file = files[0]!
  const name = file.name.toLowerCase()
  if (!importExtensions.some((extension) => name.endsWith(`.${extension}`))) return 'Invalid file type.'
  // A browser no longer reads a file that was saved again, moved or removed after it was chosen.
  return file
    .stream()
    .getReader()
    .read()
    .then(
      () => '',
      () => 'This file has changed since you chose it. Please choose it again.',
    )
}

/** Sends a file. Gives the reply, or why there is none; neither once somebody else has signed in. */
export async function sendFile<Name extends EndpointName>(endpoint: Name, params: ParamsOf<Name>) {
  let failure: Error | undefined
  const reply = await service('UnifyAPI').Request(endpoint, params, 0, 'POST', false, 0, (error, ...call) => {
    failure = error
    return reportOnly(error, ...call)
  })
  return { reply, failure }
}

export const tookTooLong = (failure: Error) =>
  failure instanceof RequestFailure && (failure.statusText === 'timeout' || failure.status === 504)

export function problemOf(failure: Error) {
  if (tookTooLong(failure))
    return 'Sorry but the file you submitted was too large for us to process. Please click "Send to Support" below and we will process it for you.'
  const kind = failure instanceof RequestFailure ? failure.statusText : 'server'
  return `Sorry but a ${kind} error occurred: ${failure.message.replace(/\.$/, '')}. Please try submitting your file again. If this problem persists please email support`
}

export const receivedBySupport = (kind: 'activity' | 'eligibility') =>
  `Your ${kind} file has been received and will be processed by our team within 2 business days.`
