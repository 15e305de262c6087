import { navigation } from '#framework/navigation'

export const toManageUsers = () => navigation.go('app.manage_users')

/** The upload page is kept, and would else go on where it was left. */
export const eligibilityUpload = (historyOnly = false) => navigation.go('app.eligibility_upload', { historyOnly }, { reload: true })
