import type { ArticleSummary } from '@/api/community'

const highestCover = 500
const usualCover = 360

/** In rpx. It is known before the picture comes, so that nothing moves when it does. */
export const coverHeight = ({ imgHeight }: Pick<ArticleSummary, 'imgHeight'>): number =>
  Math.min(imgHeight || usualCover, highestCover)

/** Cut after so many 16-bit units, without half a character at the end. */
export const shortened = (text: string, most: number): string =>
  text.length > most ? `${text.slice(0, most).replace(/[\uD800-\uDBFF]$/, '')}...` : text
