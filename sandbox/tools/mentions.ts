/** Whether a search finds something in these texts, their markup aside. An empty search finds all. */
export const mentions = (searchText: string | null | undefined, ...texts: (string | null | undefined)[]) =>
  texts
    .join('\n')
    .replace(/<[^>]*>/g, '')
    .toLowerCase()
    .includes((searchText ?? '').trim().toLowerCase())
