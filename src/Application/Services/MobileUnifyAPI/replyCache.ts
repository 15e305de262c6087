import { service } from '#framework/modules'

const seconds = () => Math.floor(Date.now() / 1000)
const entries = (endpoint: string) => `UnifyAPI-${endpoint}`
const timeOf = (key: string) => `${key}-cachetime`
const awaited = (key: string) => `${key}-awaited`

/** A call without parameters has another key than one with an empty record. */
export const replyKey = (endpoint: string, params: object | null | undefined) =>
  `${entries(endpoint)}-${JSON.stringify(params ?? undefined)}`

export function cachedReply(key: string, cacheSeconds: number): unknown {
  const cache = service('MiniCache')
  const storedAt = cache.Get(timeOf(key)) as number | undefined
  if (storedAt === undefined || storedAt + cacheSeconds <= seconds()) return undefined
  const reply = JSON.parse((cache.Get(key) as string | undefined) ?? 'null') as unknown
  return reply && typeof reply === 'object' ? { ...reply, fromMiniCache: true } : reply
}

/** Gives the function that keeps the reply to a call that goes out now. The mark goes with whatever clears the entry, and then it keeps nothing. */
export function awaitReply(key: string) {
  const cache = service('MiniCache')
  const mark = cache.Get(awaited(key)) ?? Symbol()
  cache.Set(awaited(key), mark)
  return (reply: unknown) => {
    if (cache.Get(awaited(key)) !== mark) return
    cache.Set(timeOf(key), seconds())
    cache.Set(key, JSON.stringify(reply))
  }
}

/** Drops the reply to these parameters; with "*" those to any, also of endpoints whose names begin with this one. */
export function dropReplies(endpoint: string, params: object | '*' | null | undefined) {
  const cache = service('MiniCache')
  if (params === '*') {
    for (const key of [...cache.GetAll().keys()]) if (key.startsWith(entries(endpoint))) cache.Remove(key)
    return
  }
  const key = replyKey(endpoint, params)
  for (const each of [key, timeOf(key), awaited(key)]) cache.Remove(each)
}
