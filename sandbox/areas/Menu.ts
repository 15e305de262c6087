import { ok, refuse, type Answers } from '../answers'

export const menu: Answers = {
  Menu: (_, { session }) => (session.employeeID ? refuse('still to come') : refuse('Please sign in.')),
  MenuBadges: () => ok({}),
}
