/** What a pull-down says, wherever one can pull. */
export const pullDownTexts = { pullingText: '下拉刷新', loosingText: '释放更新', loadingText: '加载中 ...' } as const
