import { pause } from '../pause'
import type { CodeReader } from './codeReader'
import { captureFailure, DeviceFailure } from './deviceFailure'

export interface Torch {
  switch(on: boolean): Promise<void>
}

interface LiveScan {
  video: HTMLVideoElement
  reader: CodeReader
  signal: AbortSignal
  /** Called once the camera's picture is on screen, with the phone's light if it has one. */
  onLive(torch: Torch | undefined): void
}

const pauseMs = 100

/** Reads the camera until it shows a code. The camera is switched off at the end, or at once when the signal aborts. */
export async function scanLive({ video, reader, signal, onLive }: LiveScan): Promise<string> {
  const stream = await openCamera()
  const switchOff = () => {
    stream.getTracks().forEach((track) => track.stop())
    video.srcObject = null
  }
  signal.addEventListener('abort', switchOff)
  try {
    signal.throwIfAborted()
    video.srcObject = stream
    await video.play()
    onLive(torchOf(stream))
    for (;;) {
      const code = await reader.readFrame(video)
      signal.throwIfAborted()
      if (code) return code
      await pause(pauseMs)
      signal.throwIfAborted()
    }
  } finally {
    signal.removeEventListener('abort', switchOff)
    switchOff()
  }
}

async function openCamera(): Promise<MediaStream> {
  if (!navigator.mediaDevices) throw new DeviceFailure('missing', '当前环境无法使用摄像头')
  try {
    return await navigator.mediaDevices.getUserMedia({
      video: { facingMode: 'environment', width: { ideal: 1280 }, height: { ideal: 720 } },
    })
  } catch (error) {
    throw captureFailure(error, '摄像头')
  }
}

/** The camera's light is missing in TypeScript's description of browsers. */
interface TorchSettings {
  torch?: boolean
}

function torchOf(stream: MediaStream): Torch | undefined {
  const track = stream.getVideoTracks()[0]
  const { torch } = (track?.getCapabilities?.() ?? {}) as TorchSettings
  if (!track || !torch) return undefined
  return { switch: (on) => track.applyConstraints({ advanced: [{ torch: on } as MediaTrackConstraintSet] }) }
}
