import { remembered } from '../server/state'

/** Who answered how likely they are to recommend the brand, by EmployeeID. */
export const recommendations = remembered(() => new Map<number, number>())

/** The download links that were texted. */
export const appLinks = remembered(() => [] as { phoneNumber: string; employerID: number | undefined }[])
