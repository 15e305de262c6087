/*
 * Tests choosing members all at once and from a pasted list, with the controller called as a plain
 * function. Before each test three rows are built anew: 1 is free, 2 is locked by Joined, 3 has no
 * address. The picker gets the same array as table and as candidates, so its marks can be read
 * back from rows.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { SelectEmployeesCtrl, type EmployeeRow } from './SelectEmployeesCtrl'

const alert = vi.fn()
let rows: EmployeeRow[]
let picker: ReturnType<typeof SelectEmployeesCtrl>
const chosen = () => rows.filter((row) => row.Invited).map((row) => row.EmployeeID)

beforeEach(() => {
  alert.mockClear()
  rows = reactive([
    { EmployeeID: 1, FirstName: 'Ada', Email: 'ada@example.com' },
    { EmployeeID: 2, FirstName: 'Ben', Email: 'ben@example.com', Joined: true },
    { EmployeeID: 3, FirstName: 'Carla', Email: '' },
  ])
  picker = SelectEmployeesCtrl(
    { all: { rows, rowsPerPage: 10, filter: '' }, chosen: rows, chosenproperty: 'Invited', disabledproperty: 'Joined' },
    alert,
  )
})

test('all at once means the unlocked rows that the search shows, and clears where some are chosen', () => {
  picker.AllCheckboxClick()
  expect(chosen()).toEqual([1, 3])
  expect([picker.countRows, picker.allChosen]).toEqual([2, null])
  picker.globalSearchTerm = 'CARL'
  // Only Carla passes the search and she is chosen already, so this click clears her and leaves
  // row 1.
  picker.AllCheckboxClick()
  expect(chosen()).toEqual([1])
  picker.globalSearchTerm = ''
  picker.AllCheckboxClick()
  expect(chosen()).toEqual([])
})

test('a pasted list chooses who it names, and keeps what nobody has', () => {
  picker.SelectByEmailList = true
  picker.LookupEmails()
  expect(alert).toHaveBeenLastCalledWith('Please enter emails first to select employees.')

  picker.EmailList = ' ADA@example.com,ben@example.com\nzoe@example.com\n'
  picker.LookupEmails()
  expect(chosen()).toEqual([1])
  expect(picker.EmailList).toBe('zoe@example.com\n')
  // The text splits into four entries: Ada and the locked Ben match, zoe and the empty end after
  // the last line break do not.
  expect(alert.mock.lastCall![0]).toMatch(/^2 emails were matched and added\. 2 emails could not/)
  expect(picker.SelectByEmailList).toBe(true)

  picker.EmailList = 'ada@example.com,ada@example.com'
  picker.LookupEmails()
  expect(alert).toHaveBeenLastCalledWith('All 2 emails correctly matched people.')
  expect(picker.SelectByEmailList).toBe(false)
})
