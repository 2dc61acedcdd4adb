import { expect, it, vi } from 'vitest'
import { isOwnPage } from './ownPages'

vi.mock('./envConfig', () => ({
  envConfig: {
    assetsPath: '/static',
    reportShareUrl: 'https://reports.company.example/app',
    bmiArticleUrl: 'https://encyclopaedia.example/item/BMI',
    followArticleUrl: 'https://weixin.example/s/1',
  },
}))

it.each([
  ['/static/html/privacy.html', true],
  ['https://reports.company.example/other', true],
  ['https://encyclopaedia.example/item/written-by-anybody', false],
  ['https://weixin.example/s/2', false],
  ['https://reports.company.example.attacker.example/', false],
])('%s is a page of the company: %s', (url, isOwn) => {
  expect(isOwnPage(url)).toBe(isOwn)
})
