import { type Callbacks, createBridge, logged } from './bridge'

/** The ticket that the server issued for one file, and the file. */
interface UploadOptions extends Callbacks<string> {
  RequestId: string
  VideoId: string
  UploadAddress: string
  /** A credential: never written to a log. */
  UploadAuth: string
  VideoPath: string
  VideoName: string
  /** Called with the percentage, many times. */
  process?: (percentage: number) => void
}

const video = createBridge('Orvo-AliYunVideo', 'AliYunVideoPlugin未定义')

/** A plain browser cannot; there an upload would never end. */
export const canUploadVideo = (): boolean => !!video.plugin()

/** Uploads a video file; `success` receives the id of the uploaded video. */
export function uploadVideo(options: UploadOptions) {
  const { RequestId, VideoId, UploadAddress, UploadAuth, VideoPath, VideoName, success, fail, process } = options
  if (video.plugin()) {
    console.log(`上传参数:${JSON.stringify({ RequestId, VideoId, UploadAddress, VideoPath, VideoName })}`)
  }
  video.call('uploadVideo', { RequestId, VideoId, UploadAddress, UploadAuth, VideoPath, VideoName }, (answer) => {
    const { code, data, msg = '' } = answer
    if (code === 'process') {
      process?.(data as number)
    } else if (code === 'success') {
      console.log(`上传成功${JSON.stringify(answer)}`)
      success?.(data as string)
    } else {
      logged('阿里云上传失败:', fail)(msg)
    }
  })
}
