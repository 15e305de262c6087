/*
 * Fetches a file through the native side and rebuilds a standard Response from the answer.
 */
import { CapacitorHttp } from '@capacitor/core'
import type { Http } from '../http'

const http: Http = {
  async fetchFile(url, { method, body, headers }) {
    const answer = await CapacitorHttp.request({
      url,
      method,
      headers: headers as Record<string, string>,
      data: typeof body === 'string' ? JSON.parse(body) : undefined,
      responseType: 'blob',
    })
    // A file arrives in base64; JSON arrives parsed whatever was asked for.
    const data = answer.data as unknown
    // Each decoded character stands for one byte, so "SGk=" becomes 72 and 105; a text encoder
    // would spoil bytes above 127.
    const content = typeof data === 'string' ? Uint8Array.from(atob(data), (character) => character.charCodeAt(0)) : JSON.stringify(data)
    return new Response(content, { status: answer.status, headers: answer.headers })
  },
}
export default http
