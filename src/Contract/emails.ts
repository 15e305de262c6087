const email = /^[a-z\d_+.|'-]+@(?:[a-z\d_-]+\.)*[a-z\d_][a-z\d_-]{0,66}\.[a-z]{2,24}(?:\.[a-z]{2})?$/i

export const validateEmail = (text: string) => email.test(text)

/** The addresses that stand between commas or semicolons. */
export const addressesIn = (text?: string | null) => (text ? text.split(/[,;]/).map((piece) => piece.trim()) : [])

/** None at all is fine. */
export const validateEmailsCSV = (text?: string | null) => addressesIn(text).every(validateEmail)
