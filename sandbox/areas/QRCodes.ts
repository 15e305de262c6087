/*
 * Shows staff the list of QR codes and sets up the editor that creates and changes them. Both work
 * on the same store: the table adds the names of activity types and places for reading, while the
 * editor supplies the values of a new code and runs the checks before a save.
 */
import { randomBytes } from 'node:crypto'
import { isBlank } from '#contract/rows'
import type { AppQRCode } from '#contract/Whitelist'
import { activityTypeByID } from '../data/activities'
import { places, qrCodes } from '../data/places'
import { unitByID } from '../data/units'
import type { Answers } from '../server/answers'
import { isStaff } from '../server/who'
import { table } from '../tables/table'
import { isDay } from '../tools/dates'
import { editor } from '../workstation/editor'

/**
 * Returns the first problem it finds, or undefined when the code may be saved. The activity type
 * and the seconds are required, the rest may be blank.
 */
function complaint({ ActivityTypeID, ActivityWhitelistID, Count, BaseUnitID, StartDate, EndDate, ValidForSeconds }: AppQRCode) {
  if (!activityTypeByID(ActivityTypeID)) return 'There is no activity type with this ID.'
  if (!isBlank(ActivityWhitelistID) && !places.find(ActivityWhitelistID)) return 'There is no whitelist place with this ID.'
  if (!isBlank(BaseUnitID) && !unitByID(BaseUnitID!)) return 'There is no base unit with this ID.'
  // Asking for "not at least 0" also refuses NaN, which a plain "less than 0" would let through.
  if (!isBlank(Count) && !(Count! >= 0)) return 'The count can not be negative.'
  if (![StartDate, EndDate].every((date) => !date || isDay(date))) return 'One of the dates is not valid.'
  // Equal dates pass, so a code can be valid for a single day.
  if (StartDate && EndDate && EndDate < StartDate) return 'The end date lies before the start date.'
  if (!Number.isInteger(ValidForSeconds) || ValidForSeconds < 0) return 'The seconds must be a whole number, 0 for a fixed code.'
}

export const answers: Answers = {
  ...table('CRUD\\AppQRCodes', {
    stored: qrCodes,
    columns: {
      AppQRCodeID: 'key',
      Code: 'text',
      ActivityTypeName: 'shown',
      PlaceTitle: 'shown',
      IsActive: 'flag',
      StartDate: 'date',
      EndDate: 'date',
    },
    derived: ({ ActivityTypeID, ActivityWhitelistID }) => ({
      ActivityTypeName: activityTypeByID(ActivityTypeID)?.Type,
      PlaceTitle: places.find(ActivityWhitelistID)?.Title,
    }),
    mayRead: isStaff,
  }),

  ...editor('AppQRCode', {
    stored: qrCodes,
    fields: [
      'ActivityTypeID',
      'ActivityWhitelistID',
      'Count',
      'BaseUnitID',
      'IsActive',
      'StartDate',
      'EndDate',
      'ForceZeroMinimumSeconds',
      'ValidForSeconds',
    ],
    // Runs for each new code, so that each gets its own 16 random hex digits. ValidForSeconds has
    // no preset, and the check refuses a code until it is given.
    blank: () => ({
      // Whoever knows the text can check in, so nobody may guess it.
      Code: `KV-${randomBytes(8).toString('hex').toUpperCase()}`,
      ActivityWhitelistID: null,
      Count: null,
      BaseUnitID: null,
      IsActive: false,
      StartDate: null,
      EndDate: null,
      ForceZeroMinimumSeconds: false,
    }),
    complaint,
  }),
}
