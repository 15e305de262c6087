/*
 * Checks, through ask, how typed words and pasted lists lead to members.
 */
import { expect, test } from 'vitest'
import { membersOf, personByID } from '../data/people'
import { ask } from '../server/ask'

test("a tag's words find those who have the tag, and a whole name its owner", async () => {
  const found = async (searchText: string) =>
    (await ask('large', 'SelectEmployees\\Choosable', { action: 'add-activity', searchText })).payload!.map((id) => personByID(id)!)
  const tagged = membersOf(personByID(126)!.EmployerID).filter((each) => each.IsActive && each.Tags.includes('Depot 07'))
  expect(await found('depot 07')).toEqual(tagged)
  // The expected list has one entry, so a second match would fail as well. The name must work in
  // both orders.
  for (const name of ['Cleo Holm 107', 'Holm 107, Cleo']) expect(await found(name)).toMatchObject([{ LastName: 'Holm 107' }])
})

test('a list of users takes addresses as mail programs copy them', async () => {
  const entries = ['Maya Lindqvist <Member@example.com>', 'bw-1001', 'Maya Lindqvist']
  const { payload } = await ask('admin', 'SelectEmployees\\LookupUsers', { action: 'add-activity', entries })
  // The address in brackets, despite its capital letter, and the ID lead to the same person; a
  // bare name finds nobody, and the reply keeps its place in the list.
  expect(payload!.map((each) => each?.EmployeeID)).toEqual([101, 101, undefined])
})
