import { escapeHTML } from '#app/Utility/texts'

/** A text within markup, where neither tags nor "{{ }}" are to be read in it. */
export const asMarkup = (text: string) => escapeHTML(text).replace(/\{(?=\{)/g, '{<wbr>')

/** A name for a message or a question. The phone's boxes show plain text; the console's would read markup and "{{ }}" in it. */
export const asText = (name: string) => (Environment.purpose === 'mobile' ? name : asMarkup(name))
