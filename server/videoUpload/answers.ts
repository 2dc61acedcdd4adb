import { videoUploadEndpoints } from '@/api/videoUpload'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { sampleVideo } from '../community/data'
import { uploadedVideos } from './data'

/** Tickets for videos that go to the video service by themselves. */
export default function videoUpload({ main, world }: LocalServers) {
  main.on(videoUploadEndpoints.CreateTick, ({ FileName }) => {
    if (!FileName) refuse(refusalCode.refused, '文件名不正确')
    const VideoId = `video-${world.nextId()}`
    uploadedVideos(world).set(VideoId, sampleVideo)
    return {
      RequestId: String(world.nextId()),
      VideoId,
      UploadAddress: 'sample-address',
      UploadAuth: 'sample-right',
    }
  })
}
