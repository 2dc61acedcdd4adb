import { sendHttp } from '@/platform/http'
import { pageStack } from '@/platform/navigation'
import { platformName } from '@/platform/system'
import { envConfig } from './envConfig'
import { getbbsUserId, getUserId } from './storage'
import { getAPPAllVersion } from './version'

/** What is sent to the error-report service. */
interface ErrorReport {
  tag: string
  info: unknown
  /** Route of the top screen; empty before the first one. */
  page: string
  /** JSON text of the stored ids. */
  userInfo: string
  appVersion: string
  wgtVersion: string
  platform: string
}

/** Uncaught errors and failed hub sends. */
export const submitError = (line: unknown, tag?: string) => submit('error', String(line), tag)

/** Failed requests. */
export const submitLog = (line: unknown, tag?: string) => submit('log', line, tag)

export const submitEvent = (line: unknown, tag?: string) => submit('event', line, tag)

const bodyTitles = { error: '参数:', log: 'log参数:', event: undefined }
const names = { error: 'error日志', log: 'log日志', event: 'event' }

/** Sends a report from the shipped app only. It never fails: a report that does not arrive is lost. */
async function submit(channel: keyof typeof names, line: unknown, tag?: string): Promise<void> {
  if (envConfig.environment !== 'production') return
  try {
    const page = pageStack().at(-1)?.route ?? ''
    const userInfo = JSON.stringify({ userId: getUserId(), bbsUserId: getbbsUserId() })
    const { appVersion, wgtVersion } = await getAPPAllVersion()
    const report: ErrorReport = {
      tag: tag || channel,
      info: withoutTokens(line),
      page,
      userInfo,
      appVersion,
      wgtVersion,
      platform: platformName(),
    }
    if (bodyTitles[channel]) console.log(bodyTitles[channel] + JSON.stringify(report))

    const { statusCode, data, errMsg } = await sendHttp({
      url: `${envConfig.errorReportUrl}/u${channel}/submit`,
      method: 'POST',
      header: { Appkey: envConfig.errorReportKey },
      data: report,
      timeout: 60_000,
    })
    const { code, msg } = (statusCode === 200 && data ? data : { msg: errMsg }) as { code?: unknown; msg?: unknown }
    if (Number(code) === 200) console.log(`【${names[channel]}上报成功】`)
    else console.log(`【${names[channel]}上报失败】`, msg)
  } catch (failure) {
    console.log(`【${names[channel]}上报失败】`, failure)
  }
}

/** An error may quote the address or the header that carried the token. */
function withoutTokens(line: unknown): unknown {
  return typeof line === 'string' ? line.replace(/eyJ[\w-]+\.[\w-]+\.[\w-]*/g, '***') : line
}
