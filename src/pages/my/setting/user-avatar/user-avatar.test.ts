import { expect, it, vi } from 'vitest'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { accountEndpoints } from '@/api/account'
import { events } from '@/common/events'
import { Cancelled } from '@/platform/cancelled'
import { saveTemporaryFile } from '@/platform/files'
import { chooseImages } from '@/platform/pictures'

vi.mock('@/platform/pictures', { spy: true })

const route = 'pages/my/setting/user-avatar/user-avatar'
const png = new Blob([new Uint8Array([0x89, 0x50, 0x4e, 0x47, 1])], { type: 'image/png' })
const avatar = () => servers.world.users.sample('patient').avatar

it('uploads what the cropper has cut out, and says when it is not saved', async () => {
  const before = avatar()
  const reload = vi.fn()
  const off = events.on('refreshMyPage', reload)
  const app = await openApp(`/${route}`, { as: 'patient' })
  reload.mockClear()
  servers.faults.next(accountEndpoints.setHeadImg, { code: 500, tips: '图片不合规' })
  events.emit('uAvatarCropper', await saveTemporaryFile(png))
  await app.sees('图片不合规')
  await app.sees('上传失败，请重新上传')
  expect([avatar(), reload.mock.calls.length]).toEqual([before, 0])

  events.emit('uAvatarCropper', await saveTemporaryFile(png))
  await app.sees('修改成功')
  off()
  expect([avatar(), reload.mock.calls.length]).toEqual([expect.stringContaining('/uploads/'), 1])
  expect(app.text()).not.toContain('上传失败')
})

it('asks for a photo at once, and again when none was chosen', async () => {
  vi.mocked(chooseImages).mockRejectedValue(new Cancelled())
  const app = await openApp(`/${route}`, { as: 'patient' })
  await app.tap('上传头像')
  await app.tap('确定')
  await app.sees('请先选择图片再裁剪')
  await app.tap('重新选择')
  await eventually(() => expect(chooseImages).toHaveBeenCalledTimes(2))
  vi.mocked(chooseImages).mockReset()
})
