import dayjs from 'dayjs'
import type { Call } from './answers'

/** What an organisation shows its members for a time, in the app, in the console or in both. */
interface Published {
  StartDate: string
  EndDate?: string | null
  ShowInMobileApp: boolean
  ShowInWebApp: boolean
  SortOrder: number
}

/** What is out now where the call comes from, in the organisation's order. */
export function publishedNow<T extends Published>(all: T[] = [], { onPhone }: Call) {
  const runs = ({ StartDate, EndDate }: T) => !dayjs().isBefore(StartDate) && (!EndDate || dayjs().isBefore(EndDate))
  return all.filter((each) => runs(each) && (onPhone ? each.ShowInMobileApp : each.ShowInWebApp)).sort((one, other) => one.SortOrder - other.SortOrder)
}
