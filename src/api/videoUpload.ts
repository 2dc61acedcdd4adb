import { endpoint } from '@/common/endpoint'
import { rowOf, withTexts } from './answers'

/** Lets one video be uploaded; handed to the uploader as it is. */
interface VideoUploadTicket {
  RequestId: string
  VideoId: string
  UploadAddress: string
  /** A credential: never written to a log. */
  UploadAuth: string
}

const readTicket = (answer: unknown): VideoUploadTicket =>
  withTexts(rowOf(answer), 'RequestId', 'VideoId', 'UploadAddress', 'UploadAuth')

export const videoUploadEndpoints = {
  CreateTick: endpoint.post<{ Title: string; FileName: string }, VideoUploadTicket>(
    '/UploadVideo/CreateTick/2.9.4',
    readTicket,
  ),
  RefreshTick: endpoint.post<{ VideoId: string }, VideoUploadTicket>('/UploadVideo/RefreshTick/2.9.4', readTicket),
}
