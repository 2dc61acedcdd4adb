/*
 * Checks that merging a reloaded list into the comments already heard fills the gaps in time
 * order, drops no heard comment and adds none twice.
 */
import { expect, it } from 'vitest'
import type { LiveComment } from '@/api/liveFrames'
import { missedIn, withMissed } from './missed'

const at = (second: number, Comment: string): LiveComment => ({
  HeadImage: '',
  UserName: '',
  Comment,
  CommentTime: `2024-03-05 10:00:0${second}`,
  UserId: 5,
})

it('puts what was missed at its place, and keeps what the server gives no more', () => {
  const [old, first, missed, news] = [at(0, '很早'), at(1, '早'), at(2, '早'), at(3, '新')]
  const together = (heard: LiveComment[], all: LiveComment[]) => withMissed(heard, missedIn(all, heard))
  expect(together([], [news, first])).toEqual([news, first])
  expect(together([old, first, news], [first, missed])).toEqual([old, first, missed, news])
  // The same second in another notation, with a fraction: it must count as known, or 早 would stand
  // there once too often.
  const otherwise = { ...first, CommentTime: '2024-03-05T10:00:01.25' }
  expect(together([old, first, news], [otherwise, missed])).toEqual([old, first, missed, news])
})
