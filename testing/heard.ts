import { beforeEach } from 'vitest'
import { type AppEvents, events } from '@/common/events'

/**
 * Records the names of these events, in the order in which a test causes them: `const heard = hear('LoginSuccess',
 * 'LoginCancel')`.
 */
export function hear(...names: (keyof AppEvents)[]): readonly string[] {
  const heard: string[] = []
  beforeEach(() => {
    heard.length = 0
    const offs = names.map((name) => events.on(name, () => heard.push(name)))
    return () => offs.forEach((off) => off())
  })
  return heard
}
