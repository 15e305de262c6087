/** What screens ask of a plan, and how they put it into words. Only screens that load later use it, so they import it. */
export * from './amounts'
export * from './ids'
export * from './phrases'
export * from './queries'
