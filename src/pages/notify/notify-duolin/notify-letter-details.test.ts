import { expect, it } from 'vitest'
import { notify } from '@/api/notify'
import { openPage, pageUrl } from '@/platform/navigation'
import { eventually, openApp, servers } from '../../../../testing/app'

it('writes a letter once though the answer was lost, and the same words again when they are wanted', async () => {
  const partner = servers.world.users.sample('counselor').id
  const app = await openApp(pageUrl('/pages/notify/notify-duolin/notify-letter-details', { toUserId: partner }), {
    as: 'patient',
  })
  await eventually(() => expect(servers.sentTo(notify.GetUserMessageList)).toHaveLength(1))
  const shown = () => [...document.querySelectorAll('.letter--own p')].filter((letter) => letter.textContent === '您好')
  const field = () => document.querySelector<HTMLInputElement>('.letter-field input')

  servers.faults.next(notify.AddUserMessage, { answerLost: true })
  await app.type('请输入内容', '您好')
  await app.tap('发送')
  await eventually(() => expect(app.toasts).not.toHaveLength(0))
  expect(field()?.value).toBe('您好')
  for (const count of [1, 2]) {
    await app.type('请输入内容', '您好')
    await app.tap('发送')
    await eventually(() => expect(shown()).toHaveLength(count))
    expect(field()?.value).toBe('')
  }
})

it('keeps a letter that was begun, and empties the field once an earlier one turns out to have arrived', async () => {
  const address = pageUrl('/pages/notify/notify-duolin/notify-letter-details', {
    toUserId: servers.world.users.sample('counselor').id,
  })
  const app = await openApp(address, { as: 'patient' })
  const field = () => document.querySelector<HTMLInputElement>('.letter-field input')?.value
  const comeBack = async () => {
    await app.tap('返回')
    await eventually(() => expect(field()).toBeUndefined())
    void openPage(address)
    await eventually(() => expect(field()).toBeDefined())
  }
  await app.type('请输入内容', '明天几点')
  await comeBack()
  expect(field()).toBe('明天几点')
  servers.faults.next(notify.AddUserMessage, { answerLost: true })
  await app.tap('发送')
  await eventually(() => expect(app.toasts).not.toHaveLength(0))
  await comeBack()
  await eventually(() => expect(field()).toBe(''))
  expect(servers.sentTo(notify.AddUserMessage)).toHaveLength(1)
})
