import type { PageRegistry, TabItem, WindowStyle } from '@/platform/registry'

export const custom: WindowStyle = { navigationStyle: 'custom' }
export const still: WindowStyle = { bounce: 'none' }

/** The tabs with their texts below the icon, their titles and window settings. */
const tabs = {
  'pages/index/index/index': ['首页', 'index', { navigationBarTitleText: '首页', ...custom, ...still }],
  'pages/shop/shop-main/shop-main': ['商城', 'shop', { navigationBarTitleText: '', ...custom }],
  'pages/notify/notify-index': ['消息', 'notify', { navigationBarTitleText: '消息通知' }],
  'pages/community/community-main/community-main': ['朵邻', 'community', { navigationBarTitleText: '', ...custom }],
  'pages/my/my/my': ['我的', 'my', { navigationBarTitleText: '', ...custom, ...still }],
} as const satisfies Record<string, readonly [text: string, icon: string, window: WindowStyle]>

export type TabRoute = keyof typeof tabs

const tabItem = ([pagePath, [text, icon]]: [string, readonly [string, string, WindowStyle]]): TabItem => ({
  pagePath,
  text,
  iconPath: `static/tabbar/${icon}.png`,
  selectedIconPath: `static/tabbar/${icon}_selected.png`,
})

/** What the first screen needs. All other routes are in `pages.ts`, which is loaded later to keep the start quick. */
export const startPages: PageRegistry = {
  entryPagePath: 'pages/index/index/index',
  window: {
    navigationBarBackgroundColor: '#5CB64E',
    navigationBarTextStyle: 'white',
    navigationBarTitleText: '沃岚糖小帆',
    backgroundColor: '#FFFFFF',
  },
  tabBar: {
    color: '#8D8D8D',
    selectedColor: '#5CB64E',
    backgroundColor: '#ffffff',
    list: Object.entries(tabs).map(tabItem),
  },
  routes: Object.entries(tabs).map(([route, [, , window]]) => ({
    path: `/${route}`,
    meta: { isTabBar: true, isQuit: true },
    window,
  })),
}
