/*
 * Sample help for the staff who review check-ins at typed-in places, and for those who edit the
 * places. The first four panels follow a check-in through its review: what waits, how to decide,
 * when another activity is the same visit, and which places nearby are offered. The last two turn
 * to a place itself, its categories and its outline.
 */
import { brief, type Help } from './sample'

/**
 * Buttons such as Complete and Draw Outline are named here in plain strings, which no type check
 * compares with the screen.
 */
export const help: Help = {
  'manual-activities-internal': brief(
    'Manual Activities',
    'What waits here?',
    'Check-ins at places that members typed in. We promise them a review within 72 hours.',
  ),
  'manual-activity-instructions-internal': brief(
    'Reviewing a Check-in',
    'How do I review a check-in?',
    'Compare the typed name with the places around the arrow. If the place is listed, press Complete beside it. If it is a facility that we lack, find it with the search on the map and add it. Otherwise reject the check-in with a reason.',
  ),
  'employee-activity-history-internal': brief(
    'Activity History',
    'When do I press Complete here?',
    'When that activity is the same visit. The check-in is closed and earns nothing of its own.',
  ),
  'nearby-locations-internal': brief(
    'Nearby Locations',
    'Which places are listed?',
    'Those within a mile of the arrow, which you can drag. A red Complete rejects the check-in, since that place is switched off.',
  ),
  'whitelist-categories': brief(
    'Categories',
    'Which category is the primary one?',
    'What most people come for. Add whatever else the place offers as secondary categories.',
  ),
  'workstation-whitelist-item': brief(
    'Editing a Place',
    'What does the outline do?',
    'A member inside it stays checked in, however large the ground is. Press Draw Outline, click the corners and finish on the first one. A double-click moves the marker, and a click on the marker takes over its address.',
  ),
}
