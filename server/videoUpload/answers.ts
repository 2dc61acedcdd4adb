import { videoUploadEndpoints } from '@/api/videoUpload'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { sampleVideo } from '../community/data'
import { uploadedVideos } from './data'

/** Tickets for videos that go to the video service by themselves. */
export default function videoUpload({ main, world }: LocalServers) {
  const ticket = (VideoId: string) => ({
    RequestId: String(world.nextId()),
    VideoId,
    UploadAddress: 'sample-address',
    UploadAuth: 'sample-right',
  })
  main.on(videoUploadEndpoints.CreateTick, ({ FileName }) => {
    if (!FileName) refuse(refusalCode.refused, '文件名不正确')
    const id = `video-${world.nextId()}`
    uploadedVideos(world).set(id, sampleVideo)
    return ticket(id)
  })
  main.on(videoUploadEndpoints.RefreshTick, ({ VideoId }) => {
    if (!uploadedVideos(world).has(VideoId)) refuse(refusalCode.refused, '视频不存在，请重新上传')
    return ticket(VideoId)
  })
}
