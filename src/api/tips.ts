import { startupEndpoints } from '@/common/startupEndpoints'
import { isDoctor } from '@/common/storage'
import { sendHttp } from '@/platform/http'
import { innerRowsOf, isRow, numberOf, textOf } from './answers'

/** A tutorial, mostly a video. */
export interface Tip {
  Id: number
  /** Address of the card's picture. */
  Image: string
  Title: string
  /** Address of the video. */
  Url: string
  /** Picture before the video plays. */
  ConverImage: string
  ShareImage: string
}

/** The tutorials for the user's role; undefined if the file holds no such list. */
export async function getTips(): Promise<Tip[] | undefined> {
  const { data: file } = await sendHttp({ url: startupEndpoints.GetTipsVideoJson })
  const lists = isRow(file) && isRow(file.data) ? file.data : {}
  const tips = isDoctor() ? lists.DoctorTips : lists.PatientTips
  if (!Array.isArray(tips)) return undefined
  return innerRowsOf(tips).map((row) => ({
    Id: numberOf(row.Id) ?? 0,
    Image: textOf(row.Image),
    Title: textOf(row.Title),
    Url: textOf(row.Url),
    ConverImage: textOf(row.ConverImage),
    ShareImage: textOf(row.ShareImage),
  }))
}
