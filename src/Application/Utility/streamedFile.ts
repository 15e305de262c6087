/** The address of a document that the server makes when it is asked for. */
export function streamedFile(objecttype: string, objectid: string | number, options: { download?: boolean; extra?: object } = {}) {
  const query = new URLSearchParams({ objecttype, objectid: String(objectid), download: options.download ? '1' : '0' })
  if (options.extra) query.set('objectextra', JSON.stringify(options.extra))
  return `/file-streamer?${query}`
}
