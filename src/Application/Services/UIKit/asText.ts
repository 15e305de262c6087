import { escapeHTML } from '#app/Utility/texts'

/** A name for a message or a question. The phone's boxes show plain text; the console's would read markup and "{{ }}" in it. */
export const asText = (name: string) => (Environment.purpose === 'mobile' ? name : escapeHTML(name).replace(/\{(?=\{)/g, '{<wbr>'))
