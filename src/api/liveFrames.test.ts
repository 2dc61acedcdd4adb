import { expect, it } from 'vitest'
import { readFrame, writeFrame } from './liveFrames'

const said = { HeadImage: '', UserName: '糖友', Comment: '早', CommentTime: '2024-03-05 10:00:00', UserId: 5 }
const frame = (Type: unknown, Data?: unknown) => JSON.stringify({ Type, Data })

it.each([
  [frame('Comment', said), { type: 'Comment', comments: [said] }],
  [frame('Comment', [said, null, 7, said]), { type: 'Comment', comments: [said, said] }],
  [frame('Comment', [{ Comment: { toString: 'x' } }]), { type: 'Comment', comments: [{ Comment: '', UserName: '' }] }],
  [frame('BanUser', { IsBan: 'false' }), { type: 'BanUser', isBanned: false }],
  [frame('Reply', { RequestType: 'Login', Status: 'true' }), { type: 'Reply', to: 'Login', isDone: true, reason: '' }],
  [frame('LiveUserCount', null), { type: 'LiveUserCount', count: 0 }],
  [frame('CloseStream'), { type: 'CloseStream' }],
  [frame('Run', { code: 'alert(1)' }), undefined],
  ['¤{}¤', undefined],
  ['null', undefined],
])('reads %s', (text, read) => {
  if (read) expect(readFrame(text)).toMatchObject(read)
  else expect(readFrame(text)).toBeUndefined()
})

it('puts its marks around what a client sends, whatever that holds', () => {
  expect(writeFrame('Comment', { LiveId: 8, Comment: '¤"' })).toBe(
    '¤{"Type":"Comment","Data":{"LiveId":8,"Comment":"¤\\""}}¤',
  )
})
