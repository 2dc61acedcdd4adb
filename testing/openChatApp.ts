import { beforeEach } from 'vitest'
import { connect } from '@/common/chatClient'
import { envConfig } from '@/common/envConfig'
import { events } from '@/common/events'
import { openApp, servers } from './app'
import { useLocalHub } from './useLocalHub'

const hub = useLocalHub(servers)
beforeEach(() => {
  Object.assign(envConfig, { chatServerUrl: `${hub.origin}/local/chathub` })
})

/** Ends with the next connection to the hub. */
export const hubConnected = () => new Promise((resolve) => events.once('hubConnected', resolve))

/** As `openApp`, connected to the chat hub. */
export async function openChatApp(...given: Parameters<typeof openApp>): ReturnType<typeof openApp> {
  const connected = hubConnected()
  const app = await openApp(...given)
  connect()
  await connected
  return app
}
