/**
 * The column of each card: the one that is lowest at its turn, the first of equals. Counted as if the columns were
 * empty, so that no card moves that need not.
 */
export function placeCards(heights: number[], columns: number) {
  const filled = Array.from({ length: columns }, () => 0)
  return heights.map((height) => {
    const lowest = filled.indexOf(Math.min(...filled))
    filled[lowest]! += height
    return lowest
  })
}
