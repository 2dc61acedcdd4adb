/*
 * Gives sample query parameters for the chat screens, keyed by path.
 */
import type { SampleQueries } from '../control/screenAnswers'

const queries: SampleQueries = {
  '/pages/chat/chat-detail/chat-detail': (user, { users }) => {
    const [patient, counselor] = [users.sample('patient'), users.sample('counselor')]
    // Anyone but the sample patient, counselors included, gets the sample patient as peer.
    const peer = user === patient ? counselor : patient
    return user && { toUserName: peer.name, toUserId: peer.id, SenderId: peer.id, SenderType: 1 }
  },
  '/pages/chat/chat-robot/chat-robot': () => ({ toUserName: '智能助手', toUserId: -999 }),
}
export default queries
