/*
 * Hands out upload tickets with fixed sample credentials, and notes each video id at once with the
 * sample film's address, so the id can be looked up before any upload.
 */
import { videoUploadEndpoints } from '@/api/videoUpload'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { sampleVideo } from '../community/data'
import { uploadedVideos } from './data'

/** Tickets with which phones upload videos to the video service. */
export default function videoUpload({ main, world }: LocalServers) {
  main.on(videoUploadEndpoints.CreateTick, ({ FileName }) => {
    if (!FileName) refuse(refusalCode.refused, '文件名不正确')
    // The request id below draws its own number, so the two differ.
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
