import type { Answers } from '../server/answers'

export const answers: Answers = {
  'ManageUsers\\EditUserValidator': ({ value, field }) => {
    const text = decodeURIComponent(value)
    const valid = field === 'Email' ? /^\S+@\S+\.\S+$/.test(text) : !!text.trim()
    return { success: valid, message: valid ? undefined : 'This value is not allowed.' }
  },
}
