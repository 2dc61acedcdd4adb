/*
 * Runs the chat rules on small invented conversations, above all the way `joinMessages` merges the
 * server's page into what is on the screen. `message` and `sent` build the items, and `texts`
 * flattens a result to "id text" lines, so numbers and order are compared together. Fixed cases
 * pin single matching rules; a seeded simulation then mixes missed, lost and unconfirmed messages.
 * Matching writes into the items themselves, so a reused item carries its number into the next
 * call.
 */
import { describe, expect, it } from 'vitest'
import type { ChatMessage } from '@/common/chatTypes'
import { bbsuserId } from '@/common/ids'
import { formatMessageTime, getFormatText, getMessageTime, joinMessages, placeUnsent } from './chatRules'

const [me, peer] = [bbsuserId(1), bbsuserId(2)]
/**
 * The defaults matter: a case that overrides only `Id` and `FromUserId: me` yields a server copy
 * with the type, sender and text of `sent('好的')`.
 */
const message = (fields: Partial<ChatMessage> = {}): ChatMessage => ({
  Type: 1,
  FromUserId: peer,
  CreateTime: '2024-03-05 10:00:00',
  Content: '好的',
  ...fields,
})
/** A message that this phone has sent. */
const sent = (Content: string, fields: Partial<ChatMessage> = {}) =>
  message({ FromUserId: me, Content, TempId: 1, MessageStatus: true, ...fields })

describe('the time above a message', () => {
  // Seconds are cut off before the comparison: 12:04:59 counts as 12:04, four minutes after 12:00,
  // while 12:00:59 to 12:05:00 counts as the full five.
  it.each([
    ['12:00:00', '12:04:59', false],
    ['12:00:59', '12:05:00', true],
    ['12:00:00', '', true],
  ])('after %s one of %s: %s', (earlier, later, isShown) => {
    const at = (time: string) => message({ CreateTime: time && `2024-03-05 ${time}` })
    expect(getMessageTime(at(later), at(earlier))).toBe(isShown)
  })

  it.each([
    ['2024-03-05 08:07:59', '08:07'],
    ['2024-03-04 23:59:00', '2024年03月04日 23:59'],
  ])('of %s reads %s', (time, text) => expect(formatMessageTime(time, '2024-03-05')).toBe(text))
})

it('tells counselors alone which text was sent automatically', () => {
  expect(getFormatText('您好[#ar]<b>[#ar]', true)).toBe('您好\n(此消息为系统自动发送)<b>[#ar]')
  expect(getFormatText('您好[#ar]<b>[#ar]', false)).toBe('您好<b>[#ar]')
})

describe('messages of the server join a conversation', () => {
  const texts = (list: readonly ChatMessage[]) => list.map(({ Id, Content }) => `${Id ?? '-'} ${Content}`)
  const page = (...ids: number[]) => ids.map((Id) => message({ Id, Content: `第${Id}条` }))

  // Each row holds a name, the list on the screen, the server's page and the expected lines. With
  // two equal texts the page is searched from its end, so message 3 claims the send and message 1
  // is inserted above as a new item.
  it.each<[string, ChatMessage[], ChatMessage[], string[]]>([
    ['older ones on top', page(3, 4), page(1, 2), ['1 第1条', '2 第2条', '3 第3条', '4 第4条']],
    ['missed ones in between', page(1, 4), page(1, 2, 3, 4), ['1 第1条', '2 第2条', '3 第3条', '4 第4条']],
    [
      'what was sent from here becomes the same one',
      [...page(1), sent('好的')],
      [...page(1), message({ Id: 2, FromUserId: me }), ...page(3)],
      ['1 第1条', '2 好的', '3 第3条'],
    ],
    [
      'the latest of two equal texts is the new one',
      [sent('好的')],
      [message({ Id: 1, FromUserId: me }), ...page(2), message({ Id: 3, FromUserId: me })],
      ['1 好的', '2 第2条', '3 好的'],
    ],
    [
      'an older page holds nothing that was just sent, though it reads the same',
      [...page(4), sent('好的')],
      [message({ Id: 2, FromUserId: me, CreateTime: '2024-03-04 10:00:00' }), ...page(3)],
      ['2 好的', '3 第3条', '4 第4条', '- 好的'],
    ],
    [
      'what the other one said while a text was on its way stands above it, as on their phone',
      [...page(1), sent('好的'), ...page(2), sent('还没到')],
      [...page(1, 2), message({ Id: 3, FromUserId: me })],
      ['1 第1条', '2 第2条', '3 好的', '- 还没到'],
    ],
    [
      'a text that the server has trimmed is the same',
      [sent('好的 ')],
      [message({ Id: 1, FromUserId: me })],
      ['1 好的'],
    ],
    [
      'a picture that the server has given a text is the same',
      [sent('', { Type: 2 })],
      [message({ Id: 1, FromUserId: me, Type: 2, Content: '[图片]' })],
      ['1 [图片]'],
    ],
    [
      "an assistant's answer is the same one, whoever counts as its sender, and trimmed",
      [...page(1), sent('\n\n可以吃 ', { Type: 1001, Id: 0 })],
      [...page(1), message({ Id: 2, Type: 1001, Content: '可以吃' })],
      ['1 第1条', '2 可以吃'],
    ],
    [
      'an answer of which pieces were lost becomes whole; the next question still waits',
      [...page(1), sent('头晕'), sent('后复测', { Type: 1001, Id: 0 }), sent('', { Type: 1001, Id: 0 })],
      [
        ...page(1),
        message({ Id: 2, FromUserId: me, Content: '头晕' }),
        message({ Id: 3, Type: 1001, Content: '先吃糖，后复测' }),
      ],
      ['1 第1条', '2 头晕', '3 先吃糖，后复测', '0 '],
    ],
    [
      'an answer of earlier is none to what was asked before the conversation had loaded',
      [sent('头晕'), sent('', { Type: 1001, Id: 0 })],
      [...page(1), message({ Id: 2, Type: 1001, Content: '可以吃' })],
      ['1 第1条', '2 可以吃', '- 头晕', '0 '],
    ],
    [
      'a failed one stays apart from an equal one of the other phone',
      [...page(1), sent('好的', { MessageStatus: false })],
      [...page(1), message({ Id: 2, FromUserId: me })],
      ['1 第1条', '2 好的', '- 好的'],
    ],
  ])('%s', (_, list, given, expected) => expect(texts(joinMessages(list, given))).toEqual(expected))

  it('an accepted one is taken before an equal one that may have arrived', () => {
    // Both sends fit the one server message, and the failed one is the later. No other message is
    // left for the accepted one, so `sendOf` considers accepted sends alone instead of taking the
    // last that fits.
    const failed = sent('好的', { TempId: 2, MessageStatus: false, mayHaveArrived: true })
    const joined = joinMessages([sent('好的'), failed], [message({ Id: 5, FromUserId: me })])
    expect(joined.map(({ Id, MessageStatus }) => [Id, MessageStatus])).toEqual([
      [5, true],
      [undefined, false],
    ])
  })

  it('a failed one that has arrived after all counts as sent', () => {
    const item = sent('好的', { MessageStatus: false, mayHaveArrived: true })
    // The match is written into `item` itself, so the check reads it there and not from the
    // returned list.
    joinMessages([item], [message({ Id: 5, FromUserId: me })])
    expect(item).toMatchObject({ Id: 5, MessageStatus: true, mayHaveArrived: false })
  })

  it('an equal text from before a failed one was written is not that one', () => {
    const failed = sent('好的', { MessageStatus: false, mayHaveArrived: true, writtenAfter: '2024-03-05 10:00:00' })
    const later = message({ Id: 2, FromUserId: me, CreateTime: '2024-03-05 10:00:01' })
    // This call has to come first: message 1 shares the second of `writtenAfter`, which rules it
    // out for a failed send, so `failed` stays unchanged. The next call gives it number 2.
    expect(texts(joinMessages([failed], [message({ Id: 1, FromUserId: me })]))).toEqual(['1 好的', '- 好的'])
    expect(texts(joinMessages([failed], [message({ Id: 1, FromUserId: me }), later]))).toEqual(['1 好的', '2 好的'])
  })

  it('one that was sent in the very second of the message above it stands there once', () => {
    const [above] = page(1)
    // `item` was accepted, so here the equal second does count; otherwise the message would stand
    // there twice.
    const item = sent('好的', { writtenAfter: above?.CreateTime })
    expect(texts(joinMessages([above!, item], [above!, message({ Id: 2, FromUserId: me })]))).toEqual([
      '1 第1条',
      '2 好的',
    ])
  })

  it('whatever is lost on the way, each stands there once, in the order of the server', () => {
    for (let seed = 1; seed <= 3_000; seed++) {
      let state = seed * 7919
      // Each draw feeds the next, so a seed repeats its run exactly. The product stays below 2^53
      // and is not rounded.
      const below = (limit: number) => (state = (state * 48271) % 2147483647) % limit
      let list: ChatMessage[] = []
      const server: ChatMessage[] = []
      const lost: string[] = []
      const catchUp = () => (list = joinMessages(list, server))

      // Steps of one to three seconds keep the times distinct and rising, and two-digit seconds
      // let them be compared as strings.
      for (let second = 10; second < 30; second += 1 + below(3)) {
        const said = { Content: ['在吗', '好的'][below(2)], CreateTime: `2024-03-05 10:00:${second}` }
        const arrive = (FromUserId = me) => server.push(message({ ...said, FromUserId, Id: server.length + 1 }))
        if (second === 10 || below(3) === 0) {
          arrive(peer)
          // In about two of three cases only the newest message reaches the phone, which can leave
          // a gap before it; otherwise the phone catches up or hears nothing. The first message
          // gets through either way, so a numbered item exists from then on.
          if (below(3)) list.push(...server.slice(-1))
          else if (second === 10 || below(2)) catchUp()
          continue
        }
        const item = sent('', {
          ...said,
          writtenAfter: list.findLast(({ Id }) => Id)?.CreateTime ?? '2024-03-05 09:59:00',
        })
        list.push(item)
        const [isThere, isKnown] = [below(3) > 0, below(3) > 0]
        if (isThere) arrive()
        else lost.push(said.Content ?? '')
        // With both true the send stays accepted. There but unconfirmed, it is failed and may have
        // arrived; absent with a known outcome, it has certainly failed; absent and unconfirmed,
        // it may have arrived as far as the phone can tell.
        if (!isThere || !isKnown) Object.assign(item, { MessageStatus: false, mayHaveArrived: isThere || !isKnown })
      }
      catchUp()
      expect(texts(list.filter(({ Id }) => Id))).toEqual(texts(server))
      const left = list.flatMap(({ Id, Content = '' }) => (Id ? [] : [Content]))
      expect(left.sort()).toEqual(lost.sort()) // of several equal messages any one may count as lost
    }
  })

  it('what was not sent on an earlier visit stands where it was written', () => {
    const at = (Id: number, time: string) => message({ Id, Content: `第${Id}条`, CreateTime: `2024-03-05 ${time}` })
    const unsent = (Content: string, time: string, after = time) =>
      sent(Content, { CreateTime: `2024-03-05 ${time}`, writtenAfter: `2024-03-05 ${after}` })
    const history = [at(1, '09:00:00'), at(2, '10:00:00')]
    // For 三 the later of 07:00 and its `writtenAfter` 10:00 counts, so it goes below message 2. 一
    // and 二 both belong under message 1; they are inserted last to first, each directly below it,
    // which keeps 一 above 二.
    const list = [unsent('一', '09:30:00'), unsent('二', '09:31:00', '09:00:00'), unsent('三', '07:00:00', '10:00:00')]
    expect(texts(placeUnsent([...list, ...history]))).toEqual(['1 第1条', '- 一', '- 二', '2 第2条', '- 三'])
    expect(texts(placeUnsent([...history, unsent('一', '08:00:00')]))).toEqual(['- 一', '1 第1条', '2 第2条'])
  })
})
