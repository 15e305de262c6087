import { expect, test } from 'vitest'
import { membersOf, personByID } from '../data/people'
import { ask } from '../server/ask'

test("a tag's words find those who have the tag, and a whole name its owner", async () => {
  const found = async (searchText: string) =>
    (await ask('large', 'SelectEmployees\\Choosable', { action: 'add-activity', searchText })).payload!.map((id) => personByID(id)!)
  const tagged = membersOf(personByID(126)!.EmployerID).filter((each) => each.IsActive && each.Tags.includes('Depot 07'))
  expect(await found('depot 07')).toEqual(tagged)
  expect(await found('Cleo Holm 107')).toMatchObject([{ LastName: 'Holm 107' }])
})
