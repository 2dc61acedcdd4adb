/*
 * Checks text and ring together for each value: 7.0 of 33.6 is 2.08 tenths, rounded to 2, so the
 * ring fills 20 per cent.
 */
import { expect, it } from 'vitest'
import { ringFill, summaryText } from './glucoseSummary'

it.each([
  ['未测量', '未测量', 0],
  ['', '未测量', 0], // never 0.0
  ['0', '未测量', 0],
  ['LOW', 'LOW', 0],
  ['HIGH', 'HIGH', 100],
  ['5', '5.0', 10],
  ['7.0', '7.0', 20],
  ['6.05', '6.1', 20], // rounded as in the lists
  ['16.8', '16.8', 50],
  ['33.6', '33.6', 100],
  ['40', '40.0', 100],
])('"%s" reads %s and fills %s per cent of the ring', (value, text, fill) => {
  expect([summaryText(value), ringFill(value)]).toEqual([text, fill])
})
