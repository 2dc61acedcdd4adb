/*
 * Checks two rules through real requests to the local servers: when the red dot on a counter
 * shows, and that blood-pressure meters and owners pair one to one. Each test signs in a sample
 * user first, and may reach into the world behind the requests.
 */
import { expect, it } from 'vitest'
import { useLocalServers } from '../../testing/localServers'
import { bpDeviceEndpoints } from '@/api/bpDevice'
import { getIconState, setIconState } from '@/api/setting'
import type { RequestFailure } from '@/common/failure'
import { getNew, postNew } from '@/common/request'
import { bpMeterOf } from '../bpDevice/data'
import { chatsOf } from '../hub/chats'

const servers = useLocalServers()

it('takes a red dot away until there is more to see', async () => {
  const { world } = servers
  const [patient, counselor] = [world.users.sample('patient'), world.users.sample('counselor')]
  const chats = async () => (await getNew(getIconState)).find(({ key }) => key === 'notreadchat')
  servers.signIn('patient')
  expect(await chats()).toMatchObject({ count: 2, remind: true })
  // Id 2 is the chat counter. Looking leaves the count at 2 and only ends the reminder.
  await postNew(setIconState, { id: 2 })
  expect(await chats()).toMatchObject({ count: 2, remind: false })
  const assistant = chatsOf(world).withAssistant(patient.id)
  // Makes one more chat unread: 3 is above the 2 already seen, so the dot returns.
  chatsOf(world).add(assistant, counselor, { Type: 1, Content: '您好' })
  expect(await chats()).toMatchObject({ count: 3, remind: true })
})

it('gives a blood-pressure meter one owner and an owner one meter', async () => {
  const bind = (imei: string) =>
    postNew(bpDeviceEndpoints.bindUserBPDevice, { imei }).then(
      () => 'done',
      ({ text }: RequestFailure) => text,
    )
  const { IMEI = '' } = bpMeterOf(servers.world.users.sample('patient')) ?? {}
  servers.signIn('newUser')
  // The calls run in this order, and it matters: the refused first one leaves the new user without
  // a meter, so the second succeeds and makes the third fail.
  expect([await bind(IMEI), await bind('868120000000001'), await bind('868120000000002')]).toEqual([
    '该血压计已被其他用户绑定',
    'done',
    '您已绑定血压计，请先解除绑定',
  ])
})
