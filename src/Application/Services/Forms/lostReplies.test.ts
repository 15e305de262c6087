/*
 * Plays through a save whose reply was lost: `toSend` is called for the save that went out, and
 * again with what the server has stored and what is typed by then. The second result must hold new
 * entries once, under the server's ids, together with later typing and colleagues' changes. The
 * last test covers a first save, where there is nothing earlier to recognise.
 */
import { expect, test } from 'vitest'
import { createBase } from './base'

/**
 * An id such as `r1a2b3` is the editor's own: `Number` can't read it, so `isMadeOf` accepts any
 * stored id in its place.
 */
const rules = (...given: [id: number | string | undefined, name: string][]) => given.map(([RuleID, Name]) => ({ RuleID, PlanID: 7, Name }))
const page = (PageID: number | undefined, ...Rules: object[]) => ({ PageID, Rules })
/**
 * Entries name a bunch by its `BunchID`, so an id replaced in `Bunches` must be replaced here too.
 * In the last case `b1a2b3` becomes 5 even in the third entry, which names it in the typed version
 * alone.
 */
const plan = (BunchID: number | string, Title: string, ...bunchOf: (number | string | null)[]) => ({
  Bunches: [{ BunchID, Title }],
  Entries: bunchOf.map((BunchID, at) => ({ EntryID: at + 1, BunchID })),
})

// Two new entries may read alike: the stored 2 uses up `r1a2b3`, so that 3 finds `rx1y2z`. Without
// ids the place decides, unless another entry still reads like the stored one. That is how
// `before` stays new and the rule behind it becomes 3.
test.each([
  {
    what: 'new entries are there once each, under their true ids',
    loaded: rules([1, 'one']),
    sent: rules([1, 'one'], ['r1a2b3', 'new'], ['rx1y2z', 'new']),
    stored: rules([1, 'one'], [2, 'new'], [3, 'new'], [4, 'theirs']),
    typed: rules([1, 'one'], ['r1a2b3', 'new'], ['rx1y2z', 'new'], ['rq8w9e', 'more']),
    next: rules([1, 'one'], [2, 'new'], [3, 'new'], ['rq8w9e', 'more'], [4, 'theirs']),
  },
  {
    what: 'so are those that hold only others, with what was added and corrected in them',
    loaded: [page(1, ...rules([1, 'one']))],
    sent: [page(1, ...rules([1, 'one'])), page(undefined, ...rules([undefined, 'new']))],
    stored: [page(1, ...rules([1, 'one'])), page(2, ...rules([2, 'theirs'])), page(3, ...rules([3, 'new']))],
    typed: [page(1, ...rules([1, 'one'])), page(undefined, ...rules([undefined, 'corrected'], [undefined, 'more']))],
    next: [page(1, ...rules([1, 'one'])), page(2, ...rules([2, 'theirs'])), page(3, ...rules([3, 'corrected'], [undefined, 'more']))],
  },
  {
    what: 'what was typed before one of them stays',
    loaded: [page(1)],
    sent: [page(1), page(undefined, ...rules([undefined, 'new']))],
    stored: [page(1), page(2, ...rules([3, 'new']))],
    typed: [page(1), page(undefined, ...rules([undefined, 'before'], [undefined, 'new']))],
    next: [page(1), page(2, ...rules([undefined, 'before'], [3, 'new']))],
  },
  {
    what: 'the server leaves members out and adds others',
    loaded: rules([1, 'one']),
    sent: [...rules([1, 'one']), { Name: 'new', Options: undefined, isOpen: true }],
    stored: [...rules([1, 'one']), { RuleID: 2, PlanID: 7, Name: 'new', Options: [] }],
    typed: [...rules([1, 'one']), { Name: 'corrected', Options: undefined, isOpen: true }],
    next: [...rules([1, 'one']), { RuleID: 2, PlanID: 7, Name: 'corrected', Options: [] }],
  },
  {
    what: 'a colleague has changed it since',
    loaded: rules([1, 'one']),
    sent: rules([1, 'one'], [undefined, 'new']),
    stored: rules([1, 'theirs'], [2, 'new']),
    typed: rules([1, 'one'], [undefined, 'corrected']),
    next: rules([1, 'theirs'], [2, 'corrected']),
  },
  {
    what: 'what names a new entry still does, and so does what names it now',
    loaded: { Bunches: null, Entries: plan(5, '', null, null, null).Entries },
    sent: plan('b1a2b3', 'New', 'b1a2b3', 'b1a2b3', null),
    stored: plan(5, 'New', 5, 5, null),
    typed: plan('b1a2b3', 'Corrected', 'b1a2b3', null, 'b1a2b3'),
    next: plan(5, 'Corrected', 5, null, 5),
  },
])('the next save after a lost reply: $what', ({ loaded, sent, stored, typed, next }) => {
  const base = createBase<object>()
  base.open({ Pages: loaded })
  // No reply is handed to the base after this, so the next call has to find out from `stored` what
  // has arrived.
  base.toSend({ Pages: loaded }, { Pages: sent })
  expect(base.toSend({ Pages: stored }, { Pages: typed })).toEqual({ Pages: next })
})

test("the first save leaves a colleague's new entry alone, also one that reads like mine", () => {
  const base = createBase<object>()
  base.open({ Rules: rules([1, 'one']) })
  // The stored entry has no `Limit`, and `isMadeOf` skips members that one side lacks, so this
  // would pass for its source if it had been sent before.
  const mine = [...rules([1, 'one']), { PlanID: 7, Name: 'new', Limit: 5 }]
  expect(base.toSend({ Rules: rules([1, 'one'], [2, 'new']) }, { Rules: mine })).toEqual({ Rules: [...mine, ...rules([2, 'new'])] })
})
