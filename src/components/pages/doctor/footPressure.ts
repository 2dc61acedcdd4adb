import { isRow, textOf } from '@/api/answers'
import { envConfig } from '@/common/envConfig'
import { getbbsUserId, getPhone, isDoctor } from '@/common/storage'

/*
 * Foot pressures and insoles are kept by a separate service with web pages of its own. It knows a patient by the phone
 * number.
 */
const page = (name: string, query: Readonly<Record<string, string | number>>): string =>
  `${envConfig.footPressureServer}${name}?${Object.entries({ ...query, v: Math.random() })
    .map(([key, value]) => `${key}=${encodeURIComponent(value)}`)
    .join('&')}`

/** The service's number for who is looking: 0 a counselor, 1 a patient. */
const viewerType = () => (isDoctor() ? 0 : 1)

export const summaryPage = (phone: string): string =>
  page('index.html', { id: phone, Type: viewerType(), UserID: getbbsUserId() })
export const listPage = (phone: string): string =>
  page('IndexSecond.html', { id: phone, Type: viewerType(), UserID: getbbsUserId() })
export const insolePlanPage = (): string => page('FootInsolePlanInfo.html', { id: getPhone(), Type: viewerType() })
export const reportPage = (name: string, id: string, type = ''): string => page(name, { id, Type: type })

/** A message from a page of the service to the app. A field that the page has left out is empty. */
interface FootPressureMessage {
  /** A report to open: its page and its id. */
  PageName: string
  ReportID: string
  Type: string
  /** How high the page wants to be, a CSS length. */
  Height: string
}

export function readFootPressureMessage(data: unknown): FootPressureMessage {
  const { PageName, ReportID, Type, Height } = isRow(data) ? data : {}
  const height = textOf(Height)
  return {
    PageName: textOf(PageName),
    ReportID: textOf(ReportID),
    Type: textOf(Type),
    Height: /^[\d.]+$/.test(height) ? `${height}px` : height,
  }
}
