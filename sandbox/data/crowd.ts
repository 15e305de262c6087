/** Thousands at the plants, who fill the large challenges. They never sign in; their trackers report the steps of each day. */
const firstID = 100_000
const firstNames = 'Alma Bruno Chloe Dev Esme Farid Gwen Hiro Ida Jamal Kaia Leo Mina Noel Olga Pablo Quinn Rhea Sven Tess'.split(' ')
const syllables = 'Al Bar Cor Dal Fen Gar Hol Kel Lan Mar Nor Ros Sten'.split(' ')
const endings = 'berg by den ford gate land ley man sen ton well wick'.split(' ')

export const crowd = (size: number) => Array.from({ length: size }, (_, index) => firstID + index)

export const isOfCrowd = (EmployeeID: number) => EmployeeID >= firstID && EmployeeID < 2 * firstID

export function crowdName(EmployeeID: number) {
  const pick = (list: string[], every: number) => list[Math.floor((EmployeeID - firstID) / every) % list.length]
  return `${pick(firstNames, 1)} ${pick(syllables, 1)}${pick(endings, firstNames.length * syllables.length)}`
}

export const stepsOfDay = (EmployeeID: number) => 800 + ((EmployeeID * 7919) % 4200)
