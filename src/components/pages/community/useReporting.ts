import { shallowReactive } from 'vue'
import { isRow } from '@/api/answers'
import { reportSettingsFile } from '@/api/community'
import { envConfig } from '@/common/envConfig'
import { checkLogin } from '@/common/loginUtil'
import { useAction } from '@/mixin/useAction'
import { sendHttp } from '@/platform/http'
import { useScreen } from '@/platform/page'

/** What is reported: "article" is a question, too, "article_comment" also an answer to one. */
type Reported = 'article' | 'article_comment'

/**
 * Reports to the company what strangers have written. Whether that can be done now says a file of the company's; until it has
 * come, no way to it is shown:
 *
 *     const reporting = useReporting()
 *     <button v-if="reporting.allows.article_comment" @click="reporting.ask('article_comment', commentId)">
 */
export function useReporting() {
  const screen = useScreen()
  const allows = shallowReactive<Record<Reported, boolean>>({ article: false, article_comment: false })

  async function readSettings(): Promise<void> {
    const { statusCode, data } = await sendHttp({ url: reportSettingsFile() })
    if (![200, 304].includes(statusCode) || !isRow(data)) return
    const shows = (part: unknown): boolean => isRow(part) && part.show === true
    Object.assign(allows, { article: shows(data.article), article_comment: shows(data.comment) })
  }

  function report(page: Reported, nid: number | string): void {
    const url = `${envConfig.communityShareUrl}/prosecution/transfer?page=${page}&nid=${encodeURIComponent(nid)}`
    checkLogin({ success: () => screen.open('/pages/web/zeph-share/index', { url }) })
  }

  const [ask] = useAction(async (page: Reported, nid: number | string) => {
    await screen.showActionSheet({ items: ['举报'] })
    report(page, nid)
  })

  readSettings().catch((failure: unknown) => console.warn('Nothing can be reported', failure))
  return { allows, ask }
}
