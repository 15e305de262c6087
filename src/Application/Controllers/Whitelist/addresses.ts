/** An address from the settings, with these texts in the place of its "{{names}}". */
export const filledAddress = (address: string, texts: Record<string, string>) =>
  address.replace(/\{\{(\w+)\}\}/g, (_, name: string) => encodeURIComponent(texts[name] ?? ''))
