import type { IconName } from '../icons/icons'

/** The icon font's glyphs that title-bar buttons name by code point, as icons of the app's own set. */
export const titleBarGlyphs: Readonly<Record<string, { icon: IconName; label: string } | undefined>> = {
  '\uE537': { icon: 'more', label: '更多' },
  '\uE409': { icon: 'plus', label: '新建' },
  '\uE504': { icon: 'help', label: '说明' },
  '\uE505': { icon: 'help', label: '说明' },
  settings: { icon: 'settings', label: '分组管理' },
  menu: { icon: 'more', label: '菜单' },
  share: { icon: 'share', label: '分享' },
}
