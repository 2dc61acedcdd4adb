import { ref } from 'vue'
import { isRow, isYes } from '@/api/answers'
import { reportSettingsFile } from '@/api/community'
import { envConfig } from '@/common/envConfig'
import { checkLogin } from '@/common/loginUtil'
import { useAction } from '@/mixin/useAction'
import { sendHttp } from '@/platform/http'
import { onTitleButton, useScreen, useTitleBar } from '@/platform/page'

/** "article" stands for a question too, and "article_comment" for an answer to one. */
type Reported = 'article' | 'article_comment'

/**
 * Lets the user report what others have written: this screen's article or question by the button in the title bar, a
 * comment by `reportComment`. A file on the company's host says what can be reported at present. Until it has come,
 * nothing can.
 */
export function useReporting(shown: number | string) {
  const screen = useScreen()
  const titleBar = useTitleBar()
  const canReportComments = ref(false)

  async function readSettings(): Promise<void> {
    const { statusCode, data } = await sendHttp({ url: reportSettingsFile() })
    if (![200, 304].includes(statusCode) || !isRow(data)) return
    const shows = (part: unknown): boolean => isRow(part) && isYes(part.show)
    titleBar.setButton(0, { hidden: !shows(data.article) })
    canReportComments.value = shows(data.comment)
  }

  function report(page: Reported, nid: number | string): void {
    const url = `${envConfig.communityShareUrl}/prosecution/transfer?page=${page}&nid=${encodeURIComponent(nid)}`
    checkLogin({ success: () => screen.open('/pages/web/zeph-share/index', { url }) })
  }

  const [ask] = useAction(async (page: Reported, nid: number | string) => {
    await screen.showActionSheet({ items: ['举报'] })
    report(page, nid)
  })

  titleBar.setButton(0, { hidden: true })
  onTitleButton(() => ask('article', shown))
  readSettings().catch((failure: unknown) => console.warn('Nothing can be reported', failure))
  return { canReportComments, reportComment: (id: number) => ask('article_comment', id) }
}
