/*
 * Walks one phone through the life of its SMS codes on a clock that the test moves by hand. The
 * steps build on each other, so their order matters.
 */
import { expect, it } from 'vitest'
import { World } from '../world/world'
import { sampleCode } from '../world/sampleAccounts'
import { smsCodesOf } from './smsCodes'

const phone = '13912345678'

it('takes a code once, for its phone and purpose, for five minutes and five tries', () => {
  let now = new Date()
  // The world gets a function, not a date, so wait() also moves the time that the codes see.
  const codes = smsCodesOf(new World({ now: () => now }))
  const wait = (minutes: number) => {
    now = new Date(now.getTime() + minutes * 60_000)
  }
  const use = (code = sampleCode) => outcome(() => codes.use('login', phone, code))
  const send = () => outcome(() => codes.send('login', phone))

  expect([use(), send(), send()]).toEqual(['请先获取验证码', 'done', '验证码发送过于频繁，请稍后再试'])
  // A login code exists by now, but codes are kept per purpose.
  expect(outcome(() => codes.use('bindPhone', phone, sampleCode))).toBe('请先获取验证码')
  expect([use('1'), use(), use()]).toEqual(['验证码错误', 'done', '验证码已失效，请重新获取'])

  // Exactly the pause, which is enough to send again.
  wait(1)
  send()
  wait(6)
  expect(use()).toBe('验证码已过期，请重新获取')

  send()
  // Five wrong tries reach the limit, after which even the right code is refused.
  for (let tries = 0; tries < 5; tries++) use('1')
  expect(use()).toBe('错误次数过多，请重新获取验证码')
})

function outcome(act: () => void): string {
  try {
    act()
    return 'done'
  } catch (refusal) {
    return (refusal as Error).message
  }
}
