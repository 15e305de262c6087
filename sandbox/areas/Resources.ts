import { ok, type Answers } from '../answers'
import { resourcesOf } from '../data/resources'
import { publishedNow } from '../published'
import { individual } from '../who'

export const answers: Answers = {
  'Resources\\GetResources': (_, call) => ok(publishedNow(resourcesOf.current.get(individual(call)!.EmployerID!), call)),
}
