/**
 * Holds the one green that the theme's three colour names share.
 */
const themeGreen = '#5CB64E'

export const u_type_primary_light = themeGreen
export const quorvel_color_theme = themeGreen
export const quorvel_color_green = themeGreen
