export const escapeHtml = (text: string) => text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** Somebody's words within markup that the app draws, which would also read "{{ }}" in them. */
export const asMarkup = (text: string) => escapeHtml(text).replace(/\{(?=\{)/g, '{<wbr>')
