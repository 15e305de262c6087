type Rule = [of: 'word' | 'lower', pattern: RegExp, article: 'a' | 'an']

// A capital said as "ef" or "em", and what it must not begin: a word that is read, not spelled.
const spelled = /(?!FJO|[HLMNS]Y.|RY[EO]|SQU|(?:F[LR]?|[HL]|MN?|N|RH?|S[CHKLMNPTVW]?|X(?:YL)?)[AEIOU])[FHLMNRSX][A-Z]/

/** The first rule that a word meets decides. */
const rules: Rule[] = [
  ['lower', /^(honest|hour|hono)/, 'an'],
  ['lower', /^[aedhilmnorsx]$/, 'an'],
  ['lower', /^.$/, 'a'],
  ['word', spelled, 'an'],
  ['lower', /^(e[uw]|onc?e$|uni(mo|[a-ce-lo-z])|u[bcfhjkqrst][aeiou])/, 'a'],
  ['word', /^U[NK][AIEO]/, 'a'],
  ['word', /^[AEDHILMNORSX][A-Z0-9_]*$/, 'an'],
  ['word', /^[A-Z0-9_]+$/, 'a'],
  ['lower', /^[aeiou]/, 'an'],
  ['lower', /^y(bl|bo|br|cla|cle|fere|gg|pi|po|ps|rou|tt)/, 'an'],
]

/** "a" or "an", by the sound of the phrase's first word. */
export function indefiniteArticle(phrase: string) {
  const word = /\w+/.exec(phrase)?.[0]
  if (!word) return 'an'
  const lower = word.toLowerCase()
  const rule = rules.find(([of, pattern]) => pattern.test(of === 'word' ? word : lower))
  return rule ? rule[2] : 'a'
}
