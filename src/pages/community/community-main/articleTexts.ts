import type { ArticleSummary } from '@/api/community'

const highestCover = 500
const usualCover = 360

/** In rpx. It is known before the picture is there, so that nothing moves when that arrives. */
export const coverHeight = ({ imgHeight }: Pick<ArticleSummary, 'imgHeight'>): number =>
  Math.min(imgHeight || usualCover, highestCover)

/** Cuts after `most` 16-bit units, but never in the middle of a character. */
export const shortened = (text: string, most: number): string =>
  text.length > most ? `${text.slice(0, most).replace(/[\uD800-\uDBFF]$/, '')}...` : text
