/*
 * Checks the two searches behind the choice of an organisation or a person. Organisations are
 * filtered from the loaded root data, while people are asked for through a mocked UnifyAPI.
 */
import { expect, test, vi } from 'vitest'
import { provideService } from '#framework/modules'
import { root } from '#framework/root'
import type { UI } from '#app/Services/UIKit/UI'
import type { UnifyAPI } from '#app/Services/MobileUnifyAPI/UnifyAPI'
import { refreshOrgIndividuals, refreshOrgs } from './people'

test('organisations are offered from three letters on, by any part of the name', () => {
  root.RootData = {
    Organizations: [
      { EmployerID: 1, Organization: 'Harbor (East)' },
      { EmployerID: 2, Organization: 'Larkspur' },
    ],
  }
  // 'ha' is too short although Harbor holds it, and 'HAR' matches whatever the case. 'r (e' and
  // '...' show that the text is taken literally: as a pattern, three dots would match both names.
  expect(['ha', 'HAR', 'r (e', '...'].map((text) => refreshOrgs(text).length)).toEqual([0, 1, 1, 0])
})

test('people are asked for from two letters on; a refusal is told and not kept', async () => {
  root.RootData = { Individual: { EmployeeID: 1, Email: '', EmployerID: 7 } }
  const Request = vi.fn().mockResolvedValue({ success: false, message: 'No.' })
  const ClearCachedData = vi.fn()
  const ShowAlert = vi.fn()
  provideService('UnifyAPI', { Request, ClearCachedData } as unknown as UnifyAPI)
  provideService('UI', { ShowAlert } as unknown as UI)
  expect(await refreshOrgIndividuals('m')).toEqual([])
  expect(Request).not.toHaveBeenCalled()
  expect(await refreshOrgIndividuals('ma')).toEqual([])
  expect(ShowAlert).toHaveBeenCalledWith('No.')
  // The search asks for its reply to be cached without end, so a refusal has to be dropped under
  // the same parameters, or the next search would meet it again.
  expect(ClearCachedData).toHaveBeenCalledWith('IndividualSearch', { organization: 7, searchText: 'ma' })
})
