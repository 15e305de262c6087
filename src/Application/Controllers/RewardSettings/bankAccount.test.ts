/*
 * Checks which message bankAccountFault gives for each incomplete or malformed account, and that a
 * valid one gives undefined.
 */
import { expect, test } from 'vitest'
import { bankAccountFault } from './bankAccount'

// Several rows have more than one fault, so they also fix the order: with all three fields empty,
// the account type is asked for first.
test.each([
  ['', '', '', 'Please select the account type'],
  ['checking', '', '1', 'Please enter the routing number'],
  ['checking', '1', '', 'Please enter the account number'],
  ['checking', '1', '123', 'Account number must be at least 4 digits'],
  ['checking', '12345678', '1234', 'Routing number must be 9 digits'],
  ['checking', '123456789', '1234', 'Invalid routing number'],
  ['checking', '000000000', '1234', 'Invalid routing number'],
  ['checking', '12345678-', '1234', 'Invalid routing number'],
  ['savings', '123456780', '0012', undefined],
])('%s, %s, %s: %s', (type, routing, account, fault) => expect(bankAccountFault({ type, routing, account })).toBe(fault))
