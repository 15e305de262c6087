import {
  roundBedtime,
  roundDirectionsRun,
  roundFavorite,
  roundFlight,
  roundGroups,
  roundHealthAndSafety,
  roundPark,
  roundPsychology,
  roundRestaurant,
  roundSavings,
  roundStar,
  roundWbSunny,
  roundWork,
} from '@quasar/extras/material-icons-round'

const icons = new Map(
  Object.entries({
    brain: roundPsychology,
    briefcase: roundWork,
    coins: roundSavings,
    heart: roundFavorite,
    moon: roundBedtime,
    plane: roundFlight,
    running: roundDirectionsRun,
    shield: roundHealthAndSafety,
    star: roundStar,
    sun: roundWbSunny,
    tree: roundPark,
    users: roundGroups,
    utensils: roundRestaurant,
  }),
)

/** The server names a class of an icon font, as in "icon-heart". We ship no font, and draw the icons whose word we know. */
export const topicIcon = (className: string | null | undefined) =>
  className
    ?.split(/[\s-]+/)
    .map((word) => icons.get(word))
    .find(Boolean)
