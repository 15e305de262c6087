import { elements } from '#framework/modules'

/** The cards in the order in which they are placed, each with the events by which it says that it has loaded. */
export const readyEvents = {
  'announcements-card': ['announcements-card-ready'],
  'recommendations-card': ['recommendations-card-ready'],
  'todo-card': ['todo-card-ready'],
  'notifications-card': ['notifications-card-ready'],
  'timeline-card': ['timeline-card-ready'],
  'addactivity-card': ['addactivity-card-ready'],
  'earnings-card': ['earnings-card-earnings-ready', 'earnings-card-payment-ready'],
  'requirements-card': ['requirements-card-ready'],
  'calendar-card': ['calendar-card-ready'],
  'help-card': [],
  'privacy-card': [],
  'approvals-card': ['approvals-card-ready'],
} as const

export type CardName = keyof typeof readyEvents
export type ReadyEvent = (typeof readyEvents)[CardName][number]

declare module '#framework/events' {
  interface Events extends Record<ReadyEvent, []> {
    /** The console's cards stand in their columns. */
    'dashboard-cols-sorted': []
  }
}

const notOnPhone: CardName[] = ['calendar-card', 'approvals-card']

/** The cards of this build, as far as it has them: one that is still to come takes no room, and nobody waits for it. */
export function cardsOfBuild() {
  const built = new Set([...elements()].map(([name]) => name))
  const names = Object.keys(readyEvents) as CardName[]
  return names.filter((name) => built.has(name.replace('-c', 'C')) && !(Environment.purpose === 'mobile' && notOnPhone.includes(name)))
}
