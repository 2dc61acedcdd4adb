import { expect, it } from 'vitest'
import { chatDetail } from '@/api/chat'
import { eventually, openApp, servers } from '../../../../testing/app'

it('adds a phrase once, and deletes it, though the first answers were lost', async () => {
  const app = await openApp('/pages/chat/chat-common-message/chat-common-message', { as: 'counselor' })
  const shown = () =>
    [...document.querySelectorAll('.phrases__text')].filter(({ textContent }) => textContent === '多喝水')
  const told = (text: string) => eventually(() => expect(app.toasts).toContain(text))

  await app.tap('添加常用语')
  await app.type('请输入常用语', '多喝水')
  servers.faults.next(chatDetail.SetFastReply, { answerLost: true })
  await app.tap('确定')
  await eventually(() => expect(app.toasts).toHaveLength(1))
  await app.tap('确定')
  await told('添加成功')
  await eventually(() => expect(shown()).toHaveLength(1))

  const deleteIt = async () => {
    shown()[0]?.closest('.van-swipe-cell')?.querySelector('button')?.click()
    await app.tap('确定')
  }
  servers.faults.next(chatDetail.DelFastReply, { answerLost: true })
  await deleteIt()
  await eventually(() => expect(servers.sentTo(chatDetail.DelFastReply)).toHaveLength(1))
  await deleteIt()
  await told('删除成功')
  await eventually(() => expect(shown()).toHaveLength(0))
})
