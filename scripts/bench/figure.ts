import type { Page } from 'playwright-core'

/** Fresh pages of the phone app and of the console. */
export interface Bench {
  phone(): Promise<Page>
  desk(): Promise<Page>
}

/** One line of the benchmark; each file of `figures` exports its own as `figures`. */
export type Figure = [what: string, measure: (bench: Bench) => Promise<string>, budget?: string]
