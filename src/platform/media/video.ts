import { DeviceFailure } from './deviceFailure'

interface VideoFacts {
  durationSeconds: number
  width: number
  height: number
}

/** Reads a video's length and size without loading all of it. */
export async function videoFacts(file: Blob): Promise<VideoFacts> {
  const video = document.createElement('video')
  const url = URL.createObjectURL(file)
  const next = (event: 'loadedmetadata' | 'durationchange') =>
    new Promise((resolve, reject) => {
      video.addEventListener(event, resolve, { once: true })
      video.addEventListener('error', () => reject(new DeviceFailure('failed', '视频无法读取，请换一个')), {
        once: true,
      })
    })
  try {
    video.preload = 'metadata'
    video.muted = true
    video.src = url
    await next('loadedmetadata')
    if (video.duration === Infinity) {
      video.currentTime = 1e7 // some files tell their length only after a jump to their end
      await next('durationchange')
    }
    return { durationSeconds: video.duration, width: video.videoWidth, height: video.videoHeight }
  } finally {
    video.removeAttribute('src')
    URL.revokeObjectURL(url)
  }
}
