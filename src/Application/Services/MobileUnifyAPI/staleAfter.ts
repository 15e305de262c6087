import type { EndpointName } from '#contract/endpoints'
import { on, type Events } from '#framework/events'
import { service } from '#framework/modules'

/** Something that has changed on the server, or may have: an event that carries nothing. */
export type Fact = { [Name in keyof Events]: Events[Name] extends [] ? Name : never }[keyof Events]

/**
 * A class file's run block: the fact makes the cached replies of these endpoints old. It listens before any screen does,
 * so a screen that loads again on the same fact asks the server.
 */
export const staleAfter =
  (fact: Fact, ...endpoints: EndpointName[]) =>
  () => {
    on(fact, () => endpoints.forEach((endpoint) => service('UnifyAPI').ClearCachedData(endpoint, '*')))
  }
