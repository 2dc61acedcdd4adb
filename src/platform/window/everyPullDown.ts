import { retryPictures } from '../brokenPictures'

/** What every pull-down has in common: its words, and that missing pictures are asked for again. */
export const everyPullDown = {
  pullingText: '下拉刷新',
  loosingText: '释放更新',
  loadingText: '加载中 ...',
  onRefresh: retryPictures,
} as const
