import { useAction } from '@/mixin/useAction'
import { onTitleButton, useScreen } from '@/platform/page'

/** The menu in the title bar of an entry: edit it, or delete it after a question. */
export function useEntryMenu(edit: () => void, remove: () => Promise<void>): void {
  const screen = useScreen()

  const [choose] = useAction(async () => {
    const chosen = await screen.showActionSheet({
      items: [
        { text: '编辑记录', look: 'theme' },
        { text: '删除记录', look: 'danger' },
      ],
    })
    if (chosen === 0) edit()
    else if (await screen.showModal({ title: '提示', content: '确定删除这条记录吗？', danger: true })) await remove()
  })

  onTitleButton(() => void choose())
}
