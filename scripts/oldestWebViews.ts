/**
 * The oldest web views in which the app works, by their browser's version. Older ones do not know `:has()`. The check
 * of the sources has the same versions in package.json ("browserslist").
 */
export const oldestWebViews = { chrome: 105, ios: '15.5' } as const
