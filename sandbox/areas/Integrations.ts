import { capabilityKinds } from '../data/integrations'
import type { Answers } from '../server/answers'
import { shareOfMenu } from '../shares/menuShares'

shareOfMenu('Integrations', ({ onPhone }) => (onPhone ? {} : { IntegrationTypes: capabilityKinds }))

export const answers: Answers = {}
