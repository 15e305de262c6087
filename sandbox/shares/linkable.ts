/*
 * Finds the address of what a recommendation links to. Each kind in the map tells how its objects
 * are identified, listed and addressed; `addressOfLinked` first looks the object up among the
 * current ones, so an unknown kind or a removed object gives undefined.
 */
import type { LinkedObject } from '#contract/Pickers'
import { activityTypes } from '../data/activities'
import { resourcesOf } from '../data/resources'

interface Kind {
  /**
   * Entries of `all` must carry this field, as the lookup compares it strictly: '8' doesn't match
   * 8.
   */
  key: string
  all(): LinkedObject[]
  addressOf(object: LinkedObject): string
}

/** What a recommendation may lead to, by the name of its kind. */
export const linkable = new Map<string, Kind>([
  [
    'ActivityType',
    {
      key: 'ActivityTypeID',
      all: () => activityTypes.current.map(({ ActivityTypeID, Type }) => ({ ActivityTypeID, Title: Type })),
      addressOf: ({ ActivityTypeID }) => `/add-activity/method/${Number(ActivityTypeID)}`,
    },
  ],
  [
    'Resource',
    {
      key: 'ResourceIDLong',
      all: () => [...resourcesOf.current.values()].flat().map(({ ResourceIDLong, Title }) => ({ ResourceIDLong, Title })),
      addressOf: () => '/resources',
    },
  ],
])

/** Nothing for an object that doesn't exist. */
export function addressOfLinked(type: string | null | undefined, object: LinkedObject) {
  const kind = linkable.get(type ?? '')
  const found = kind?.all().find((each) => each[kind.key] === object[kind.key])
  return found && kind!.addressOf(found)
}
