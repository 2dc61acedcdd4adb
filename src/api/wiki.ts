import { endpoint } from '@/common/endpoint'
import { idOf, isYes, rowOf, rowsOf, withTexts } from './answers'

type Id = number | string

export interface WikiClass {
  Id: Id
  ClassName: string
}

/** An article in a list. */
export interface WikiItem {
  ID: Id
  Title: string
  /** A short text with markup. */
  Content: string
  CoverImage: string
  /** Whether it stands first in its class. */
  IsTop: boolean
}

export interface WikiEntry {
  Title: string
  /** Where the text comes from. */
  Source: string
  /** With markup. */
  Content: string
  PublishTime: string
  /** May be empty. */
  CoverImage: string
}

/** Edited knowledge about diabetes. Each reading and each share is counted. */
export const wikiEndpoints = {
  GetNewsClass: endpoint.getWebSite<void, WikiClass[]>('/BBSNews/GetNewsClass', (answer) =>
    rowsOf(answer).map((row) => ({ ...withTexts(row, 'ClassName'), Id: idOf(row.Id) })),
  ),
  /** `pageIndex` counts from 1. */
  GetNewsListByClass: endpoint.getWebSite<{ classId: Id; pageIndex: number; pageSize: number }, WikiItem[]>(
    '/BBSNews/GetNewsListByClass',
    (answer) =>
      rowsOf(answer).map((row) => ({
        ...withTexts(row, 'Title', 'Content', 'CoverImage'),
        ID: idOf(row.ID),
        IsTop: isYes(row.IsTop),
      })),
  ),
  GetNewsInfo: endpoint.getWebSite<{ id: Id }, { Current: WikiEntry }>('/BBSNews/GetNewsInfo', (answer) => ({
    Current: withTexts(rowOf(rowOf(answer).Current), 'Title', 'Source', 'Content', 'PublishTime', 'CoverImage'),
  })),
  createBrowseRecord: endpoint.postNew('/BaiKe/createBrowseRecord'),
  createShareRecord: endpoint.postNew('/BaiKe/createShareRecord'),
}
