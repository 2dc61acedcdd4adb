import { textOf } from '@/api/answers'
import type { HomeMessage } from '@/api/home'

/** Notices about trade and logistics hold their texts as JSON. One that cannot be read throws. */
export function readMessage(message: HomeMessage): HomeMessage {
  if (message.type !== 5 && message.type !== 6) return message
  const { Title, ProName } = JSON.parse(message.info) as { Title?: unknown; ProName?: unknown }
  return { ...message, info: [Title, ProName].map(textOf).filter(Boolean).join('  ') }
}
