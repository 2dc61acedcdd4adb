import { quorvel_color_green, quorvel_color_theme, u_type_primary_light } from './themeColors'

/** The theme colours as texts, for what a style sheet cannot reach (charts, dialogs); style sheets use src/styles/tokens.css. */
export const styleConfig = {
  u_type_primary_light,
  quorvel_color_theme,
  quorvel_color_green,
  quorvel_color_glucose_high: '#F2A01A',
  quorvel_color_glucose_normal: '#5CB64E',
  quorvel_color_glucose_low: '#F21A1A',
  quorvel_color_hint_red: '#FF3B30',
  quorvel_color_dark_gray: '#8D8D8D',
  quorvel_color_light_gray: '#E0E0E0',
  quorvel_color_light_light_gray: '#EEEEEE',
  quorvel_color_praise_red: '#ec4141',
  quorvel_color_collection_fill: '#f29100',
  quorvel_color_orange: '#FF9800',
} as const
