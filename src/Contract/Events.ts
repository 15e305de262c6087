import type { CyberFilter } from './Audiences'

/** A kind of event, with its picture and its words. */
export interface EventType {
  EventTypeID: number
  Title: string
  ImageUrl: string
  /** What its occurrences are called, as "sessions". */
  OccurrenceNounPlural: string
  /** What taking part is called, as "attending". */
  ReservationGerund: string
}

export type ReservationState = 0 | 1

export interface EventOccurrence {
  /** Null until it is saved. */
  EventOccurrenceID: number | null
  EventOccurrenceIDLong: string
  Title?: string
  StartDate: string
  /** Seconds. */
  Duration?: number
  /** The client's own, worked out from the duration. */
  EndDate?: string | null
  LocationDescription?: string
  Address?: string
  Neighborhood?: string
  City?: string
  State?: string
  ZipCode?: string
  Country?: string
  /** None, or 0, for no limit. */
  MaxMembers?: number | null
  ReservedCount?: number
  /** The member's answer, if there is one. */
  ReservationState?: ReservationState | null
  /** Saved so, it goes for good. */
  IsDeleted: boolean
}

/** What the list tells of a series. */
export interface EventSummary {
  EventSeriesIDLong: string
  Name: string
  EventType: EventType
  DateDescription?: string
  /**
   * The next time that the member has booked, or the last one of who has had all that are allowed; else the next that waits for an
   * answer. Without a limit, the last one that they have answered goes before that, if they said no to it: they aren't attending.
   */
  NextEventOccurrence?: EventOccurrence | null
  /** None, or 0, for no limit. With 1, a new booking takes the place of one that is still to come. */
  MaxOccurrencesPerEmployee?: number | null
  /** Without those who have said no to a time and yes to none. */
  Registrants: number
  Registered: boolean
  /** The member may register now. */
  Registerable: boolean
  Completed: boolean
}

/** One event, held at one or more times. The editor sends it back whole. */
export interface EventSeries extends EventSummary {
  /** Null until it is saved. */
  EventSeriesID: number | null
  DescriptionHTML?: string
  RulesHTML?: string
  TermsHTML?: string
  TermsURL?: string
  LocationDescription?: string
  Contact?: string
  /** Members don't see the series before. */
  InviteDate: string
  ServerDate: string
  InviteOnly?: boolean
  InviteeIDs?: number[]
  Invited: boolean
  EventSeriesRegistrants?: { EmployeeID: number }[]
  RegisteredCount?: number
  HideInviteColumn?: boolean
  IsFree?: boolean
  EventOccurrences: EventOccurrence[]
  /** With a save: what changes in its audience. */
  cyberFilters?: CyberFilter[]
}

declare module './endpoints' {
  interface Endpoints {
    'Events\\EventList': { params: object; payload: EventSummary[] }
    'Events\\EventSingle': { params: { eventSeriesIDLong: string }; payload: EventSeries }
    'Events\\EventSeriesRegister': { params: { eventSeriesIDLong: string }; payload: EventSeries }
    'Events\\EventOccurrenceReserve': {
      params: { eventOccurrenceIDLong: string; reservationState: ReservationState }
      payload: EventSeries
    }
    /**
     * Without an id it creates. An empty name is refused: the editor sends it. Of the times that are booked, it removes those in
     * `canceledIDs`, about which the manager has been asked; with `forceSave` staff may remove any.
     */
    'Events\\EventSeriesSave': { params: { eventSeries: EventSeries; forceSave: boolean; canceledIDs?: number[] }; payload: EventSeries }
    /** Gives the copy's `EventSeriesIDLong`. */
    'Events\\EventSeriesDuplicate': { params: { eventSeriesIDLong: string }; payload: string }
    'Events\\EventSeriesDelete': { params: { eventSeriesIDLong: string }; payload: undefined }
    'Events\\AdminTriggersEventSeries': { params: { eventSeriesIDLong: string }; payload: undefined }
  }
}
