import dayjs from 'dayjs'
import { ok, type Answers } from '../answers'
import { resourcesOf } from '../data/resources'
import { individual } from '../who'

export const resources: Answers = {
  'Resources\\GetResources': (_, call) => {
    const all = resourcesOf.current.get(individual(call)!.EmployerID!) ?? []
    const runs = ({ StartDate, EndDate }: (typeof all)[number]) => !dayjs().isBefore(StartDate) && (!EndDate || dayjs().isBefore(EndDate))
    return ok(all.filter((each) => runs(each) && (call.onPhone ? each.ShowInMobileApp : each.ShowInWebApp)).sort((one, other) => one.SortOrder - other.SortOrder))
  },
}
