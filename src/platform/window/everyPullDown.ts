import { retryPictures } from '../brokenPictures'

/** What all that can be pulled down has in common: its words, and that lost pictures are asked for again, too. */
export const everyPullDown = {
  pullingText: '下拉刷新',
  loosingText: '释放更新',
  loadingText: '加载中 ...',
  onRefresh: retryPictures,
} as const
