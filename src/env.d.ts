/// <reference types="vite/client" />

declare module '@vant/touch-emulator'

interface ImportMetaEnv extends Record<import('../settings').SettingName, string> {
  /** How far the servers' clock is ahead of UTC. */
  SERVERS_AHEAD_MS: number | string
}
