/** The codes and names of the states, with what has a code like theirs. */
const names = `AL Alabama, AK Alaska, AZ Arizona, AR Arkansas, CA California, CO Colorado, CT Connecticut, DE Delaware,
  DC District of Columbia, FL Florida, GA Georgia, HI Hawaii, ID Idaho, IL Illinois, IN Indiana, IA Iowa, KS Kansas, KY Kentucky,
  LA Louisiana, ME Maine, MD Maryland, MA Massachusetts, MI Michigan, MN Minnesota, MS Mississippi, MO Missouri, MT Montana,
  NE Nebraska, NV Nevada, NH New Hampshire, NJ New Jersey, NM New Mexico, NY New York, NC North Carolina, ND North Dakota, OH Ohio,
  OK Oklahoma, OR Oregon, PA Pennsylvania, PR Puerto Rico, RI Rhode Island, SC South Carolina, SD South Dakota, TN Tennessee,
  TX Texas, UT Utah, VT Vermont, VA Virginia, VI Virgin Islands, WA Washington, WV West Virginia, WI Wisconsin, WY Wyoming, GU Guam,
  AS American Samoa, MP Northern Mariana Islands`

export const states = new Map(names.split(/,\s+/).map((entry) => [entry.slice(0, 2), entry.slice(3)]))

/** A state's code, which may be given by its name; what is neither stays. */
export function stateCode(text: string) {
  const given = text.trim().toUpperCase()
  return [...states].find(([code, name]) => given === code || given === name.toUpperCase())?.[0] ?? text
}
