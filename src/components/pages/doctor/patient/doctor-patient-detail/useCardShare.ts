import { useTemplateRef } from 'vue'
import type { ShareInfo } from '@/components/common/share/commonShareInfo'

/** The share sheet of a patient's page: `<CommonShare ref="shareSheet" />`. */
export function useCardShare() {
  const sheet = useTemplateRef<{ show(info: ShareInfo): void }>('shareSheet')

  return {
    sheet,
    /** `picture` is the full path of a file. */
    shareCardImage: (picture: string) =>
      sheet.value?.show({ type: 'image', title: '', content: '', href: '', picture, thumb: picture }),
    /** The picture of a glucose curve; it can also go into a post of the community. */
    shareCurve: (picture: string) =>
      sheet.value?.show({
        pageFrom: 'glucose-line',
        type: 'image',
        title: '我的血糖',
        content: '我的血糖',
        picture,
        href: picture,
        thumb: picture,
      }),
  }
}
