import { expect, test } from 'vitest'
import { ruleHolds } from './hideRules'

const values = { form: { model: { 1: '1', 2: ['Tea', 'Milk'], 3: 7.5, 4: "It's late", 5: '0' }, nextPage: () => {} }, currentIndex: 2 }

test.each([
  ['form.model[1] == 1', true],
  ['form.model[1] === 1', false],
  ['form.model[1] == true && form.model[5] == false', true],
  ['form.model[9] == null && form.model[9] != 0 && form.model[9] !== null', true],
  ['nobody.knows[1].this', false],
  ['1 + 2 * 3 == 7 && 10 - 4 - 3 == 3 && -form.model[3] < -7 && 7 % 4 >= .5', true],
  ['!(form.model[3] > 7) || currentIndex <= 1', false],
  ['(form.model[9] || "none") === \'none\'', true],
  ['form.model[9] ? 1 : form.model[1] ? 0 : 1', false],
  ['form.model[2].includes("Tea") && form.model[2].indexOf("Milk") == 1 && form["model"][2].length == 2', true],
  ["form.model[4].includes('It\\'s') && form.model[4].length == 9", true],
  ['form.model[9].indexOf("Tea") == -1 && !form.model[9].includes("Tea")', true],
  ['form.constructor || form.__proto__ || form.nextPage || window || form.model[4].constructor', false],
  ['  ', false],
])('%s is %s', (rule, holds) => expect(ruleHolds(rule, values)).toBe(holds))

test.each(['form.model[1] = 0', 'form.nextPage()', 'alert(1)', 'form.model[1', '1 +', '1 1', '"open', 'a; b', 'a ? b', 'form.'])(
  '%s is not read',
  (rule) => expect(() => ruleHolds(rule, values)).toThrow(),
)
