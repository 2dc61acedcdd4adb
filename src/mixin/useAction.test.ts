import { effectScope } from 'vue'
import { expect, it } from 'vitest'
import { signToken } from '../../server/core/tokens'
import { testNow } from '../../testing/setup'
import { RequestFailure } from '@/common/failure'
import { setToken } from '@/common/storage'
import { Cancelled } from '@/platform/cancelled'
import { hideToast, notices } from '@/platform/dialogs'
import { HttpFailure } from '@/platform/http'
import { DeviceFailure } from '@/platform/media/deviceFailure'
import { useAction } from './useAction'

const network = '网络连接不稳定，请检查您的网络设置'

it.each([
  ['a refusal by its text', new RequestFailure('refused', '', { text: '库存不足' }), '库存不足'],
  ['a refusal without a text', new RequestFailure('refused', ''), '操作失败，请重试'],
  ['a refusal that was told', new RequestFailure('refused', '', { text: '库存不足', isTold: true }), undefined],
  ['a lost answer', new RequestFailure('unanswered', 'request:fail timeout'), network],
  ['a login that could not be renewed', new RequestFailure('unsent', '', { text: '验证失败' }), '验证失败'],
  ['a camera that is not allowed', new DeviceFailure('refused', '没有摄像头权限'), '没有摄像头权限'],
  ['a broken upload', new HttpFailure('uploadFile:fail network error'), network],
  ['nothing to who has backed out', new Cancelled(), undefined],
])('tells of %s', async (_, failure, told) => {
  hideToast()
  const [run, isRunning] = effectScope().run(() => useAction(() => Promise.reject(failure))) ?? expect.fail()
  await run()
  expect([notices.toast, isRunning.value]).toEqual([told, false])
})

it.each([
  ['of a refused save', new RequestFailure('refused', '', { text: '该地区暂不支持配送' }), '该地区暂不支持配送'],
  ['of a save without an answer', new RequestFailure('unanswered', 'request:fail timeout'), network],
  ['not of a camera', new DeviceFailure('refused', '没有摄像头权限'), undefined],
])('tells who has left the screen %s', async (_, failure, told) => {
  hideToast()
  const screen = effectScope()
  const [run] = screen.run(() => useAction(() => Promise.reject(failure))) ?? expect.fail()
  const running = run()
  screen.stop()
  await running
  expect(notices.toast).toBe(told)
})

it('tells nobody after a logout why something has failed', async () => {
  hideToast()
  setToken(signToken({ bbsuserid: '7' }, testNow))
  const screen = effectScope()
  const [run] = screen.run(() => useAction(() => Promise.reject(new RequestFailure('unsent', '')))) ?? expect.fail()
  const running = run()
  setToken('')
  screen.stop()
  await running
  expect(notices.toast).toBeUndefined()
})

it('passes an error of the program on, and still says that nothing was done', async () => {
  hideToast()
  const bug = new TypeError('x is undefined')
  const [run] = effectScope().run(() => useAction(() => Promise.reject(bug))) ?? expect.fail()
  await expect(run()).rejects.toBe(bug)
  expect(notices.toast).toBe('操作失败，请重试')
})
