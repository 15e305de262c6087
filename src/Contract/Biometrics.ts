/** One measurement of a member, with its history and how the latest value is rated. */
export interface Biometric {
  title: string
  series: { name: string; data: { x: string | number; y: number }[] }[]
  /** The rating of the latest value, as the constants name its colour. */
  severity?: string
  /** The rating in words. */
  label?: string
  /** HTML. */
  description?: string
}
