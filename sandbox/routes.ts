import type { IncomingMessage, ServerResponse } from 'node:http'
import { answerApi } from './server/api'
import { answerContent } from './server/content'

/** All that the server answers itself; false for an address of a front end. */
export async function answer(request: IncomingMessage, response: ServerResponse) {
  return (await answerContent(new URL(request.url ?? '/', 'http://sandbox').pathname, response)) || answerApi(request, response)
}
