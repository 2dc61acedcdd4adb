import { type TaskItem, taskJumps } from '@/api/task'
import { events } from '@/common/events'
import { querytojson } from '@/common/pathUtil'
import { openServerAddress } from '@/components/pages/sign/serverAddress'
import { useScreen } from '@/platform/page'
import { topScreen } from '@/platform/screens'

const communityTab = '../../../community/community-main/community-main'

/** Opens the screen on which a task is done. Call this in setup. */
export function useTaskJump(): (task: TaskItem) => void {
  const screen = useScreen()

  return ({ go_page_context_id: kind, go_page_path: path }) => {
    if (!Object.values<number>(taskJumps).includes(kind)) return
    openServerAddress(screen, path)
    if (kind === taskJumps.tab && path.startsWith(communityTab) && path.includes('?')) showCommunityPage(path)
  }
}

/** A tab that is opened for the first time hears events only once it is mounted. */
function showCommunityPage(path: string): void {
  const tab = topScreen()
  const tell = () => events.emit('community-main-swiper-change', querytojson(path) as { tabIndex: string })
  if (tab?.mounted) tell()
  else tab?.hooks.once('ready', tell)
}
