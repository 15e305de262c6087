/*
 * Compares turning pages in a long survey and in a short one. The sandbox's reply is fetched and
 * its pages and questions are replaced, then a loop inside the browser answers, turns and times
 * each page. Every page has two questions, so the two runs differ in the size of the whole survey
 * and not of the page.
 */
import type { Page } from 'playwright-core'
import type { SurveyInfo, SurveyQuestion } from '#contract/Surveys'
import { sampleSurveys, surveyIDLong } from '../../../sandbox/data/surveys'
import { signIn } from '../../../tests/sign-in'
import type { Figure } from '../figure'

const question = (id: number): SurveyQuestion => ({
  SurveyQuestionID: id,
  Question: `Question ${id}`,
  Type: 'fivescale',
  SubOptions: ['1', '2', '3', '4', '5'],
})

/** The median of the milliseconds from a press on "Next" or "Previous" until the new page is laid out, with every question answered. */
async function timeToTurn(page: Page, pageCount: number) {
  // Page 3 holds questions 6 and 7. Each page carries a condition on question 0, so there is one
  // to evaluate for every page.
  const Pages = Array.from({ length: pageCount }, (_, index) => {
    return { name: `Page ${index}`, first: !index, hide: 'form.model[0] == 5', fields: [question(2 * index), question(2 * index + 1)] }
  })
  await page.route('**/Surveys/GetSurveyInfo', async (route) => {
    const reply = (await (await route.fetch()).json()) as { payload: SurveyInfo }
    await route.fulfill({
      json: { ...reply, payload: { ...reply.payload, Pages, SurveyQuestions: Pages.flatMap(({ fields }) => fields) } },
    })
  })
  await signIn(page, 'member@example.com')
  await page.goto(`/surveys/${surveyIDLong(sampleSurveys.assessment)}`)
  await page.getByRole('button', { name: 'Start' }).click()
  await page.getByRole('button', { name: 'Next' }).waitFor()
  const times = await page.evaluate(async (last) => {
    const times: number[] = []
    // 232 turns are eight whole passes over 30 pages, at 29 turns each, or 116 passes over 3
    // pages.
    for (let turn = 0; turn < 232; turn++) {
      for (const choice of document.querySelectorAll<HTMLElement>('.options > :first-child')) choice.click()
      // Lets the answers be drawn before the clock starts.
      await new Promise(requestAnimationFrame)
      const buttons = [...document.querySelectorAll<HTMLElement>('.survey .buttons > button')]
      const before = document.querySelector('.page-name')!
      const start = performance.now()
      // Even passes press the last button, "Next", and odd ones the first, "Previous": with 30
      // pages, turns 0 to 28 go forward and 29 to 57 back.
      buttons.at(Math.floor(turn / last) % 2 ? 0 : -1)!.click()
      await new Promise((resolve) =>
        new MutationObserver((_, observer) => resolve(observer.disconnect())).observe(document.body, { childList: true, subtree: true }),
      )
      // Asking for a rectangle forces the layout, which thereby counts in the time.
      document.body.getBoundingClientRect()
      times.push(performance.now() - start)
      // A page name still in the document means that something else changed, and the time would be
      // worthless.
      if (before.isConnected) throw new Error('The page did not turn.')
    }
    return times
  }, pageCount - 1)
  return times.sort((one, other) => one - other)[times.length / 2]!
}

export const figures: Figure[] = [
  [
    'Turning a page of a survey: 60 questions on 30 pages, 6 on 3',
    async ({ phone }) => `${(await timeToTurn(await phone(), 30)).toFixed(1)} ms, ${(await timeToTurn(await phone(), 3)).toFixed(1)} ms`,
  ],
]
