import { isRow, textOf } from '@/api/answers'
import * as loading from '@/common/loading'
import * as toast from '@/common/toast'
import { useAction } from '@/mixin/useAction'
import { sendHttp } from '@/platform/http'
import { useScreen } from '@/platform/page'

/** Reads one of the static files that explain how workload counts, and shows its text. */
export function useExplanation(title = '工作量说明') {
  const screen = useScreen()
  const [explain] = useAction(async (address: string) => {
    const { data } = await loading.show('加载中', sendHttp({ url: address }))
    const file = isRow(data) ? data : {}
    if (Number(file.code) !== 200) return toast.show(textOf(file.msg))
    await screen.showModal({ title, html: textOf(file.data), showCancel: false })
  })
  return explain
}
