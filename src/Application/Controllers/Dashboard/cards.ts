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
export type ReadyEventOf<Card extends CardName> = (typeof readyEvents)[Card][number]
export type ReadyEvent = ReadyEventOf<CardName>

declare module '#framework/events' {
  interface Events extends Record<ReadyEvent, []> {
    /** A card has begun to load. */
    cardAsks: [card: CardName]
    /** The console's cards stand in their columns. */
    'dashboard-cols-sorted': []
  }
}

const notOnPhone: CardName[] = ['addactivity-card', 'calendar-card', 'approvals-card']

export const cardsOfBuild = () =>
  (Object.keys(readyEvents) as CardName[]).filter((name) => Environment.purpose !== 'mobile' || !notOnPhone.includes(name))
