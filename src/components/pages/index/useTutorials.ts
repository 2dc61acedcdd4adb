import type { Tip } from '@/api/tips'
import { useScreen } from '@/platform/page'

/** They tell how to get the app, which is a page of its own. */
const downloadTips = [1, 4]

/** Opens what a tutorial card leads to. */
export function useTutorials(): (tip: Tip) => void {
  const screen = useScreen()
  return (tip) => {
    if (downloadTips.includes(tip.Id)) screen.open('/pages/index/helper/download-helper/download-helper')
    else screen.open('/pages/index/helper/doctor-video-helper/doctor-video-helper', { ...tip })
  }
}
