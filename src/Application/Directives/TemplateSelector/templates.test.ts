/*
 * Checks that search term and themes must both fit, on a template without a name.
 */
import { expect, test } from 'vitest'
import { passesFilter } from './templates'

// "health" finds the tag "Mental Health"; "Sleep" alone fails although the term fits.
test.each([
  [{}, true],
  [{ searchTerm: 'MOOD' }, true],
  [{ themes: ['Sleep', 'health'] }, true],
  [{ searchTerm: 'mood', themes: ['Sleep'] }, false],
])('the filter %j shows the template: %s', (filter, shows) => {
  const template = { Name: null, Description: 'About mood' }
  expect(passesFilter(template, [{ Name: 'Mental Health' }], { searchTerm: '', themes: [], ...filter })).toBe(shows)
})
