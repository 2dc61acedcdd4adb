/** The forms in which the page registry (src/pages.ts) describes the app's screens. */

export interface TitleBarButton {
  /** A label, or one glyph of the icon font by its code point. */
  text?: string
  /** One of the app's own signs, in place of a text. */
  type?: 'menu' | 'settings' | 'share'
  color?: string
  fontWeight?: 'bold'
  /** A short text or a number at the corner. */
  badge?: string
  hidden?: boolean
}

interface TitleBar {
  titleColor?: string
  titleText?: string
  buttons?: readonly TitleBarButton[]
}

export interface WindowStyle {
  navigationBarTitleText?: string
  navigationBarBackgroundColor?: string
  navigationBarTextStyle?: 'white' | 'black'
  navigationStyle?: 'custom'
  /** false: no title bar at all. */
  titleNView?: false | TitleBar
  backgroundColor?: string
  /** The screen below shows through. */
  background?: 'transparent'
  enablePullDownRefresh?: boolean
  bounce?: 'none'
  softinputMode?: 'adjustResize'
  scrollIndicator?: 'none' | false
  disableScroll?: boolean
  animationType?: 'fade-in'
  animationDuration?: number
}

export interface RouteRecord {
  /** The route with a leading "/". */
  path: string
  /** `isQuit`: a back press leaves the app. */
  meta: { isTabBar?: true; isQuit?: true }
  window: WindowStyle
}

export interface TabItem {
  pagePath: string
  text: string
  iconPath: string
  selectedIconPath: string
}

export interface PageRegistry {
  entryPagePath: string
  window: WindowStyle
  tabBar: {
    color: string
    selectedColor: string
    backgroundColor: string
    list: readonly TabItem[]
  }
  routes: readonly RouteRecord[]
}

/** The title bar's text before a screen sets one: the title-bar object's text wins over the route's title. */
export function openingTitle({ titleNView, navigationBarTitleText }: WindowStyle): string {
  return (titleNView || undefined)?.titleText ?? navigationBarTitleText ?? ''
}

export function hasTitleBar({ navigationStyle, titleNView }: WindowStyle): boolean {
  return navigationStyle !== 'custom' && titleNView !== false
}
