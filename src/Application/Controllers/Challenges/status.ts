/*
 * Puts the state of a challenge into small symbols: an icon, a large and a small line, and
 * sometimes a tone. One path tells where it stands in time, the other how the member is doing, and
 * a list gets the first as plain text. Whether it has started is judged by the record's own
 * ServerDate, not by the device's clock. The checks run from the special to the general and the
 * first match wins, so their order matters.
 */
import {
  roundCheck,
  roundCheckBox,
  roundClose,
  roundEvent,
  roundHourglassBottom,
  roundPerson,
  roundPersonAdd,
  roundRepeat,
  roundSchedule,
  roundThumbDown,
  roundThumbUp,
} from '@quasar/extras/material-icons-round'
import { dateUtilities } from '#app/Services/DateUtilities/DateUtilities'
import { ordinal } from '#app/Services/UIKit/filters'
import { capitalizeFirstLetter } from '#app/Utility/texts'
import type { Challenge } from '#contract/Challenges'
import { periodPhrase } from './phrases'
import { hasStarted, isPastSync, type ShownChallenge } from './record'

export interface StatusSymbol {
  /** Without one it is a star. */
  icon?: string
  tone?: 'good' | 'urgent' | 'gold' | 'silver' | 'bronze'
  large: string
  /** Stands raised behind the large line. */
  suffix?: string
  small: string
}

const { dateTo } = dateUtilities

/** Where the challenge stands in time. */
export function timeSymbol(challenge: Challenge): StatusSymbol {
  const { Type, Completed, Joined, Joinable, Ongoing, ServerDate, StartDate, EndDate } = challenge
  const started = hasStarted(challenge)
  if (Completed) {
    return {
      icon: roundCheckBox,
      large: 'Complete',
      small: challenge.ConversionAchieved || isPastSync(challenge) ? 'results are final' : 'waiting for final results',
    }
  }
  // Must come before the distance to the end, as an ongoing goal may have no EndDate.
  if (Joined && Ongoing) return { icon: roundRepeat, large: 'Ongoing', small: capitalizeFirstLetter(Type) }
  if (Joined && started)
    return { icon: roundEvent, large: dateTo(ServerDate, EndDate), small: Type === 'requirement' ? 'until the deadline' : 'until the end' }

  // The large line holds only the distance, such as "1 day"; the small one tells its direction.
  const start = { large: dateTo(ServerDate, StartDate), small: started ? 'past the start' : 'until the start' }
  if (Joined) return { icon: roundHourglassBottom, ...start }
  return Joinable ? { icon: started ? roundSchedule : roundPersonAdd, tone: 'urgent', ...start } : { icon: roundEvent, ...start }
}

/** The same in one line, for a list. */
export function statusLine(challenge: Challenge) {
  if (challenge.Completed) return isPastSync(challenge) ? capitalizeFirstLetter(periodPhrase(challenge)) : 'Waiting for final results'
  const { large, small } = timeSymbol(challenge)
  return `${large} ${small.toLowerCase()}`
}

/** How the member is doing, or how many take part. */
export function resultSymbol(challenge: ShownChallenge): StatusSymbol | undefined {
  const { Type, InviteOnly, InviteeCount, Joined, Competitors, MeetingGoal } = challenge
  if (Type === 'challenge' && InviteOnly && InviteeCount === 1) return { icon: roundPerson, large: 'Personal', small: 'Challenge' }
  // False is a result too, so the type is tested and not the truth; only without a boolean does
  // the place show.
  if (Joined && hasStarted(challenge)) return typeof MeetingGoal === 'boolean' ? goalSymbol(challenge) : placeSymbol(challenge)
  // Goals and requirements show no count and fall through to undefined.
  if (Type === 'challenge')
    return { icon: roundPerson, large: Competitors.toLocaleString(), small: Competitors === 1 ? 'participant' : 'participants' }
}

function goalSymbol({ Type, Completed, MeetingGoal }: Challenge): StatusSymbol {
  const isRequirement = Type === 'requirement'
  const aim = isRequirement ? 'the requirement' : 'the goal'
  // A requirement gets a check or a cross even while it runs; a goal gets thumbs until it is
  // completed.
  const isVerdict = isRequirement || Completed
  if (MeetingGoal) {
    return {
      icon: isVerdict ? roundCheck : roundThumbUp,
      tone: 'good',
      large: Completed ? 'Achieved' : 'On Track',
      small: Completed ? aim : `to hit ${aim}`,
    }
  }
  return {
    icon: isVerdict ? roundClose : roundThumbDown,
    tone: 'urgent',
    large: Completed ? 'Missed' : isRequirement ? 'Not yet hit' : 'Lagging Behind',
    small: aim,
  }
}

function placeSymbol({ IsTeam, Place, TeamPlace }: ShownChallenge): StatusSymbol | undefined {
  // Without a place of their own, members get no symbol, even if their team has one. With Place 9
  // and TeamPlace 2 a team challenge shows 2nd.
  const place = Place && (IsTeam ? TeamPlace : Place)
  // Places 1 to 3 pick a tone; from 4 on the index finds none.
  if (place)
    return { tone: (['gold', 'silver', 'bronze'] as const)[place - 1], large: String(place), suffix: ordinal(place), small: 'place' }
}
