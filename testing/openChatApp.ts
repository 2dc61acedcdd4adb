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

/** Resolves when the app has connected to the hub again. */
export const hubConnected = () => new Promise((resolve) => events.once('hubConnected', resolve))

/** As `openApp`, but also connects to the chat hub. */
export async function openChatApp(...given: Parameters<typeof openApp>): ReturnType<typeof openApp> {
  const connected = hubConnected()
  const app = await openApp(...given)
  connect()
  await connected
  return app
}
