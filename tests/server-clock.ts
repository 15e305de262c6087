import { millisecondsAhead, setAhead } from './clock'

if (millisecondsAhead) setAhead(millisecondsAhead)

/** A test lets time pass for its running sandbox server. */
process.on('message', (milliseconds: number) => setAhead(milliseconds))
