/*
 * Checks, through the endpoints a client uses, that looking at a counter hides its dot but leaves
 * its number alone.
 */
import { expect, it } from 'vitest'
import { useLocalServers } from '../../testing/localServers'
import { myCountEndpoints } from '@/api/myCounts'
import { getNew, postNew } from '@/common/request'
import { chatsOf } from '../hub/chats'

const servers = useLocalServers()

it('takes a red dot away until there is more to see', async () => {
  const { world } = servers
  const [patient, counselor] = [world.users.sample('patient'), world.users.sample('counselor')]
  const chats = async () => (await getNew(myCountEndpoints.getIconState)).find(({ key }) => key === 'notreadchat')
  servers.signIn('patient')
  expect(await chats()).toMatchObject({ count: 2, remind: true })
  // Id 2 is the counter of unread chats; this stores the 2 just counted as seen.
  await postNew(myCountEndpoints.setIconState, { id: 2 })
  expect(await chats()).toMatchObject({ count: 2, remind: false })
  const assistant = chatsOf(world).withAssistant(patient.id)
  // A third unread message exceeds the stored 2, which brings the dot back.
  chatsOf(world).add(assistant, counselor, { Type: 1, Content: '您好' })
  expect(await chats()).toMatchObject({ count: 3, remind: true })
})
