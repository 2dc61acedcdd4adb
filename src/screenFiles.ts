import type { Component } from 'vue'

/**
 * Where the code of each screen lies. The table grows with the app and therefore comes after the first screen. What a screen
 * is made of may lie beside it: its name begins with a capital.
 */
export const screenFiles = import.meta.glob<Component>('./pages/**/[a-z]*.vue', { import: 'default' })
