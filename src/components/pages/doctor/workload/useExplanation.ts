import { textOf } from '@/api/answers'
import * as loading from '@/common/loading'
import { readStaticFile } from '@/common/staticFile'
import { useAction } from '@/mixin/useAction'
import { useScreen } from '@/platform/page'

/** Shows one of the texts that explain how workload counts. */
export function useExplanation(title = '工作量说明') {
  const screen = useScreen()
  const [explain] = useAction(async (address: string) => {
    const html = textOf(await loading.show('加载中', readStaticFile(address)))
    await screen.showModal({ title, html, showCancel: false })
  })
  return explain
}
