import { afterEach, beforeEach, vi } from 'vitest'
import './purifierDom'

/** A Tuesday morning; every test starts here, in Asia/Shanghai. */
export const testNow = new Date(2024, 2, 5, 10, 0, 0)

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: testNow })
})

afterEach(() => {
  vi.useRealTimers()
  localStorage.clear()
  sessionStorage.clear()
})
