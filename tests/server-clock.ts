import { setAhead } from './clock'

/** A test lets time pass for its running sandbox server. */
process.on('message', (milliseconds: number) => setAhead(milliseconds))
