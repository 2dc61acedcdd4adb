import { collectReply, type PumpFrame, splitPackets } from '@/common/pumpFrames'
import { type PumpAddress, vexaPumpPlugin } from '@/nativeplugins/vexaPumpPlugin'
import { Cancelled } from '@/platform/cancelled'
import { DeviceFailure } from '@/platform/media/deviceFailure'

/** The longest wait for the next frame. The first wait includes the time to connect. */
const silenceMs = 15_000
const disconnectMs = 5_000

/** A pump takes one connection at a time, whichever screen asks. */
let lastRead = Promise.resolve()

/**
 * Asks the pump for one thing over a connection of its own, and gives the frames of the answer, or none if the pump has
 * no such records. Once the promise has settled the pump is free again. An abort ends it with `Cancelled`.
 */
export function readPump(pump: PumpAddress, command: PumpFrame, signal: AbortSignal): Promise<readonly PumpFrame[]> {
  const reading = lastRead.then(async () => {
    if (signal.aborted) throw new Cancelled()
    const reply = await receive(pump, command, signal).finally(() => disconnect(pump))
    if (signal.aborted) throw new Cancelled() // another user may be there by now
    return reply
  })
  lastRead = reading.then(
    () => {},
    () => {},
  )
  return reading
}

async function receive(pump: PumpAddress, command: PumpFrame, signal: AbortSignal): Promise<readonly PumpFrame[]> {
  const [split, take] = [splitPackets(), collectReply(command)]
  let silence: ReturnType<typeof setTimeout> | undefined
  let cancel = () => {}
  try {
    return await new Promise((resolve, reject) => {
      const listen = () => {
        clearTimeout(silence)
        silence = setTimeout(() => reject(new DeviceFailure('timeout', '胰岛素泵没有应答，请重试')), silenceMs)
      }
      cancel = () => reject(new Cancelled())
      signal.addEventListener('abort', cancel)
      listen()
      vexaPumpPlugin.getData({
        ...pump,
        command,
        success(packet) {
          try {
            for (const frame of split(packet)) {
              const reply = take(frame)
              if (reply) return resolve(reply)
            }
            listen()
          } catch (failure) {
            reject(failure as Error)
          }
        },
        fail: (message) => reject(new DeviceFailure('failed', message || '胰岛素泵读取失败，请重试')),
      })
    })
  } finally {
    clearTimeout(silence)
    signal.removeEventListener('abort', cancel)
  }
}

function disconnect(pump: PumpAddress): Promise<void> {
  return new Promise((resolve) => {
    const giveUp = setTimeout(resolve, disconnectMs)
    const end = () => {
      clearTimeout(giveUp)
      resolve()
    }
    vexaPumpPlugin.disConnect({ ...pump, success: end, fail: end })
  })
}
