// Without characters that people mix up.
const codeAlphabet = 'abcdefghjkmnpqrstuvwxyz23456789'

export const generateAlphaNumericString = (length: number) =>
  Array.from({ length }, () => codeAlphabet[Math.floor(Math.random() * codeAlphabet.length)]).join('')

export const stripNonNumeric = (text: string) => text.replace(/[^0-9]/g, '')

export const capitalizeFirstLetter = (text: string) => text.charAt(0).toUpperCase() + text.slice(1)

/**
 * Lowercases everything first, so "McDONALD" ends as "Mcdonald". Repeated spaces survive, as the
 * empty pieces between them are joined again.
 */
export const titleCase = (text: string) => text.toLowerCase().split(' ').map(capitalizeFirstLetter).join(' ')

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#039;' }

/**
 * One pass over the original text, so the ampersand of an entity just inserted isn't escaped
 * again.
 */
export const escapeHTML = (text: string) => text.replace(/[&<>"']/g, (character) => entities[character]!)
