import { expect, it } from 'vitest'
import { pages } from './pages'
import { screenFiles } from './screenFiles'

it('has a screen for each route', () => {
  expect(pages.routes.map(({ path }) => path).filter((path) => !screenFiles[`.${path}.vue`])).toEqual([])
})
