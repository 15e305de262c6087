import { noteRow } from '../../../MobileUnifyAPI/saving'

/** Rows that load anew wait no longer for a save that hangs. */
const patience = 5000

/** Saves of one record take turns; those of different records don't wait for each other. */
export class SaveQueue {
  private readonly last = new Map<unknown, Promise<unknown>>()
  private readonly expected = new Set<Promise<unknown>>()

  /** `names` are what the record is known by: its object, and its key once it has one. */
  async run<T>(names: unknown[], save: (isLast: () => boolean) => Promise<T>) {
    const isLast = () => this.last.get(names[0]) === turn
    const turn: Promise<T> = Promise.allSettled(names.map((name) => this.last.get(name))).then(() => save(isLast))
    for (const name of names) this.last.set(name, turn)
    noteRow(turn)
    this.expect(turn)
    try {
      return await turn
    } finally {
      for (const name of names) if (this.last.get(name) === turn) this.last.delete(name)
    }
  }

  /** Settles when none is under way. */
  async empty() {
    while (this.last.size) await Promise.allSettled(this.last.values())
  }

  /** Settles when none is under way but those that hang; gives whether there are none of these either. */
  async settled() {
    while (this.expected.size) await Promise.all(this.expected)
    return !this.last.size
  }

  private expect(turn: Promise<unknown>) {
    const end = Promise.race([Promise.allSettled([turn]), new Promise((resolve) => setTimeout(resolve, patience))])
    this.expected.add(end)
    void end.then(() => this.expected.delete(end))
  }
}
