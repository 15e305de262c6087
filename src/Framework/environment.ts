export type Purpose = 'mobile' | 'web' | 'api' | 'test'

declare global {
  // `Environment.purpose` is a literal in each bundle, so that code for the other builds falls away.
  var Environment: { purpose: Purpose; isMobile: boolean }
}

globalThis.Environment = {
  purpose: Environment.purpose,
  isMobile: Environment.purpose === 'mobile',
}
