import dayjs from 'dayjs'
import type { Published } from '#contract/Published'
import type { Call } from '../server/answers'

/** What is out now where the call comes from, in the organisation's order. */
export function publishedNow<T extends Published>(all: T[] = [], { onPhone }: Call) {
  const runs = ({ StartDate, EndDate }: T) => !dayjs().isBefore(StartDate) && (!EndDate || dayjs().isBefore(EndDate))
  return all
    .filter((each) => runs(each) && (onPhone ? each.ShowInMobileApp : each.ShowInWebApp))
    .sort((one, other) => one.SortOrder - other.SortOrder)
}
