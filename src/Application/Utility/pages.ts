/** One page of a list; the last one where the list has become too short for the page asked. */
export function pageOf<Item>(items: Item[], asked: number, size: number) {
  const pages = Math.max(1, Math.ceil(items.length / size))
  const page = Math.min(asked, pages)
  return { items: items.slice((page - 1) * size, page * size), page, pages }
}
