/*
 * Makes a large, repeatable log of members' web events, spread evenly over the past 400 days.
 */
import type { EmployeeWebEvent } from '#contract/Crud'
import { moment } from '../tools/dates'
import { remembered } from '../server/state'
import { regulars } from './people'

const types = ['login', 'page', 'report-activity', 'join-challenge', 'survey', 'logout']

function everyEvent() {
  // Members take turns by index, so there must be at least one.
  const members = regulars.current
  // Runs from yesterday backwards. At 250 events a day, the 100,000 events use up exactly these
  // 400 days.
  const days = Array.from({ length: 400 }, (_, day) => moment(-1 - day).slice(0, 10))
  return Array.from({ length: 100_000 }, (_, index): EmployeeWebEvent => {
    const onPhone = index % 3 > 0
    const time = `${days[Math.floor(index / 250)]} ${String(index % 24).padStart(2, '0')}:${String(index % 60).padStart(2, '0')}:00`
    return {
      EmployeeWebEventID: index + 1,
      EmployeeID: members[index % members.length]!.EmployeeID,
      EventType: types[index % types.length]!,
      EmployeeMobileDeviceID: onPhone ? 1 + (index % 40) : null,
      EmployeeWebDeviceID: onPhone ? null : 1 + (index % 25),
      DateModified: time,
      DateAdded: time,
    }
  })
}

/** A hundred thousand, made when somebody first asks. */
const events = remembered((): { all?: EmployeeWebEvent[] } => ({}))
/**
 * The remembered holder starts empty, and the first call fills it. Later calls return the same
 * array, so a change to it is seen by all callers.
 */
export const webEvents = () => (events.current.all ??= everyEvent())
