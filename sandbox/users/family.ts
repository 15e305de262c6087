import { membersOf } from '../data/people'

/** Who depends on somebody whose service ends, and stays longer. `ends` has the days by `EmployeeID`, an empty one for no end. */
export const familyStaying = (EmployerID: number, ends: Map<number, string | null | undefined>) =>
  membersOf(EmployerID).filter((each) => {
    const theirs = ends.get(each.DependentOfID!)
    const own = ends.get(each.EmployeeID) ?? each.EligibilityEnd
    return !!theirs && each.IsActive && (!own || own > theirs)
  })
