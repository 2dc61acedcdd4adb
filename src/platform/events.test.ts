/*
 * Checks the event bus with mock listeners, whose recorded calls show which payloads arrived. Each
 * test makes a bus of its own, so no subscription passes from one to the next.
 */
import { expect, it, vi } from 'vitest'
import { createEventBus } from './events'

it('hands an event to every listener of its name, once-listeners a single time', () => {
  const bus = createEventBus<{ saved: number; closed: void }>()
  const always = vi.fn()
  const once = vi.fn()
  const off = bus.on('saved', always)
  bus.once('saved', once)
  bus.on('closed', vi.fn())

  bus.emit('saved', 1)
  bus.emit('saved', 2)
  expect(always.mock.calls).toEqual([[1], [2]])
  expect(once.mock.calls).toEqual([[1]])

  off()
  bus.emit('saved', 3)
  expect(always).toHaveBeenCalledTimes(2)
})

it('removes one given listener and leaves the others, also from inside an event', () => {
  const bus = createEventBus<{ saved: number }>()
  const kept = vi.fn()
  const removed = vi.fn()
  // Added first, so it runs first, when `emit` has already copied the list with `removed` in it.
  // The check with `has` inside the loop is what skips it.
  bus.once('saved', () => bus.off('saved', removed))
  bus.once('saved', removed)
  bus.on('saved', kept)
  bus.emit('saved', 1)
  expect(removed).not.toHaveBeenCalled()
  expect(kept).toHaveBeenCalledOnce()
})

it('serves two subscribers with the same function apart', () => {
  const bus = createEventBus<{ saved: number }>()
  const shared = vi.fn()
  const [offFirst] = [bus.on('saved', shared), bus.on('saved', shared)]
  bus.emit('saved', 1)
  offFirst()
  // Both subscriptions hold the same function but are two objects in the Set. The second call
  // finds its own already gone and must leave the other, so payload 2 arrives once.
  offFirst()
  bus.emit('saved', 2)
  expect(shared.mock.calls).toEqual([[1], [1], [2]])
  bus.off('saved', shared)
  bus.emit('saved', 3)
  expect(shared).toHaveBeenCalledTimes(3)
})
