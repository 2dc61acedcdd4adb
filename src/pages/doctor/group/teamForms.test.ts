/*
 * Covers the forms for editing a team and for applying for one, run in the whole app against test
 * servers. Uploads are started by emitting the event of the picture cropper, so no test has to go
 * through the cropper page. Faults set for the next request make an upload fail or take long.
 */
import { expect, it } from 'vitest'
import { openApp, servers } from '../../../../testing/app'
import { findTeam, teamOf } from '../../../../server/team/data'
import { teamEndpoints } from '@/api/team'
import { events } from '@/common/events'
import { pageUrl } from '@/platform/navigation'
import { saveTemporaryFile } from '@/platform/files'

const png = new Blob([new Uint8Array([0x89, 0x50, 0x4e, 0x47, 1])], { type: 'image/png' })

async function openEditor() {
  servers.signIn('counselor')
  const groupInfo = teamOf(servers.world.users.sample('counselor'))
  if (!groupInfo) throw new Error('no team')
  return openApp(pageUrl('/pages/doctor/group/doctor-group-introduce/doctor-group-introduce', { groupInfo }), {
    as: 'counselor',
  })
}

it('waits for a picture under way, and saves none in place of one that failed', async () => {
  const app = await openEditor()
  servers.faults.next(teamEndpoints.uploadTeamImg, { offline: true })
  events.emit('uAvatarCropper', await saveTemporaryFile(png))
  await app.sees('图片上传失败，请重新上传')
  await app.tap('保存')
  // After the failed upload, saving must send nothing at all, not even the other fields.
  expect(servers.sentTo(teamEndpoints.setTeamInfo)).toEqual([])

  servers.faults.next(teamEndpoints.uploadTeamImg, { delayMs: 200 })
  events.emit('uAvatarCropper', await saveTemporaryFile(png))
  // This tap comes while the upload still has up to 200 ms to go. Saving has to wait for it, or
  // the team would be stored without the new picture.
  await app.tap('保存')
  await app.sees('保存成功')
  expect(findTeam(servers.world, 501)?.img).toContain('/uploads/')
})

it('needs a name, then an introduction', async () => {
  const app = await openEditor()
  await app.type('请输入团队名称', '')
  await app.type('编辑团队介绍', '')
  await app.tap('保存')
  await app.type('请输入团队名称', '榕江')
  await app.tap('保存')
  // The first tap finds both fields empty but names only the team name. The introduction is asked
  // for once the name is there.
  expect(app.toasts).toEqual(['请填写团队名', '请填写团队介绍'])
})

it('keeps the introduction and the picture that were changed meanwhile', async () => {
  const team = findTeam(servers.world, 501)
  const app = await openEditor()
  await app.type('请输入团队名称', '榕江')
  // Changes the team on the server while the editor is open, as a colleague would. Only the name
  // was edited here, so the other two must survive the save.
  Object.assign(team ?? {}, { about: '一起控糖', img: '/new.png' })
  await app.tap('保存')
  await app.sees('保存成功')
  expect(team).toMatchObject({ name: '榕江', about: '一起控糖', img: '/new.png' })
})

it('applies for a team once, however often it is tapped', async () => {
  servers.newApi.on(teamEndpoints.createConsultantTeamReservation, () => undefined)
  const app = await openApp('/pages/doctor/group/doctor-group-apply/doctor-group-apply', { as: 'counselor' })
  // Both taps start before either has finished, and a single request may result.
  await Promise.all([app.tap('申请团队'), app.tap('申请团队')])
  await app.sees('申请成功')
  expect(servers.sentTo(teamEndpoints.createConsultantTeamReservation)).toEqual([{ content: '' }])
})
