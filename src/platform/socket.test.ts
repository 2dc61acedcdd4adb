/*
 * Runs `openSocket` against a real `ws` server on this machine, with the `ws` client class in
 * place of the global `WebSocket`. The hooks give each test a server of its own, and a test reads
 * its address only after the server listens. `next` turns one registration of a listener into a
 * promise.
 */
import type { AddressInfo } from 'node:net'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import WebSocket, { WebSocketServer } from 'ws'
import { openSocket, type Socket } from './socket'

let server: WebSocketServer
beforeEach(async () => {
  vi.stubGlobal('WebSocket', WebSocket)
  server = new WebSocketServer({ port: 0, host: '127.0.0.1' })
  await new Promise((resolve) => server.once('listening', resolve))
})
afterEach(() => {
  vi.unstubAllGlobals()
  server.close()
})

const address = () => `http://127.0.0.1:${(server.address() as AddressInfo).port}/live`
const next = (register: Socket['onOpen']) => new Promise<void>((resolve) => register(resolve))

it('talks, tells of its close, and refuses what it cannot send', async () => {
  server.on('connection', (client) => client.on('message', (text) => client.send(`heard ${String(text)}`)))
  const socket = openSocket(address())
  expect(() => socket.send('too early')).toThrow('not open')

  await next(socket.onOpen)
  const unheard = vi.fn()
  // Registers the listener and takes it off at once, so the answer below must not reach it.
  socket.onMessage(unheard)()
  const answer = new Promise((resolve) => socket.onMessage(resolve))
  socket.send('小帆')
  expect(await answer).toBe('heard 小帆')
  expect(unheard).not.toHaveBeenCalled()

  const closed = next(socket.onClose)
  socket.close()
  await closed
  expect(() => socket.send('too late')).toThrow('not open')
})

it('gives up on a server that does not answer in time', async () => {
  server.options.verifyClient = () => {} // never decides
  const socket = openSocket(address(), { timeout: 30 })
  // Registered before the wait for the close, because the error comes first and is not repeated.
  const failed = next(socket.onError)
  await next(socket.onClose)
  await failed
})
