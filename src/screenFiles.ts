import type { Component } from 'vue'

/**
 * The code of each screen. The table grows with the app, so it is loaded after the first screen. A file whose name
 * begins with a capital is a part of a screen, not a screen.
 */
export const screenFiles = import.meta.glob<Component>('./pages/**/[a-z]*.vue', { import: 'default' })
