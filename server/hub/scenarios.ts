/*
 * Adds 10,000 messages to the conversation of the sample patient and counselor, taking turns, 100
 * seconds apart.
 */
import type { LocalServers } from '../core/localServers'
import { chatsOf } from './chats'
import { messageType } from './messageType'

/** Patient and counselor have talked for years. */
export function longChat({ world }: LocalServers) {
  const [patient, counselor] = [world.users.sample('patient'), world.users.sample('counselor')]
  const chats = chatsOf(world)
  // The sample history is already in this conversation; the new messages are appended to it.
  const chat = chats.between(patient.id, counselor.id)
  const count = 10_000
  for (let index = 1; index <= count; index++) {
    // The last message falls on the world's present time, the first 999,900 seconds earlier.
    const at = new Date(world.now().getTime() - (count - index) * 100_000)
    // The sentence is repeated 0 to 3 times, so lengths vary.
    const Content = `第${index}条。${'饭后散步，按时测血糖。'.repeat(index % 4)}`
    chats.add(chat, index % 2 ? patient : counselor, { Type: messageType.text, Content }, at)
  }
}
