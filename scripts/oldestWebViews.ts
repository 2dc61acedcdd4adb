/**
 * The oldest web views in which the app works, by the version of their browser: `:has()` came with these. package.json names
 * them once more for the check of the sources ("browserslist").
 */
export const oldestWebViews = { chrome: 105, ios: '15.5' } as const
