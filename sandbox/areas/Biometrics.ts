/*
 * Arranges a member's measurements into charts by display group, each with its title, description,
 * series and rating. It is wrapped in whileOffered for AllowHealthcard.
 */
import type { Biometric } from '#contract/Biometrics'
import { whileOffered } from '../accounts/products'
import { ok } from '../server/answers'
import { charts, linesOf, ratingOf } from '../data/biometricLabels'
import { measurementsOf } from '../data/biometrics'
import { individual } from '../server/who'

export const answers = whileOffered('AllowHealthcard', {
  'Biometrics\\GetEmployeeBiometrics': (_, call) => {
    const all = measurementsOf(individual(call)!)
    const BiometricsGrouped: Record<string, Record<string, Biometric>> = {}
    for (const [key, chart] of Object.entries(charts)) {
      const [title, description] = chart
      const lines = linesOf(chart, all)
      // Skipping before the group is created keeps groups without values out of the answer.
      if (!lines.length) continue
      const series = lines.map(({ type, values }) => ({
        name: type.Name,
        data: values.map((each) => ({ x: each.ScreeningDate, y: each.Value })),
      }))
      // The first line's type decides the group for the whole chart. Later charts of the same
      // group join the record made here.
      const group = (BiometricsGrouped[lines[0]!.type.DisplayGroup!] ??= {})
      group[key] = { title, description: `<p>${description}</p>`, series, ...ratingOf(chart, all) }
    }
    return ok({ BiometricsGrouped })
  },
})
