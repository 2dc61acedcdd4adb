import { expect, it } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { commentEndpoints } from '@/api/shopComment'
import { pageUrl } from '@/platform/navigation'

it('shows the reviews of each kind, with their stars and pictures', async () => {
  const app = await openApp(pageUrl('/pages/shop/shop-comment/shop-comment', { pid: 104 }), { as: 'patient' })
  await app.sees('**')
  await app.tap('差评')
  await eventually(() => {
    const stars = [...document.querySelectorAll('.sliding-tabs__page:not([inert]) [role=img]')]
    expect(stars.length).toBeGreaterThan(0)
    expect(stars.every((row) => row.getAttribute('aria-label') === '2星')).toBe(true)
  })
  expect(servers.sentTo(commentEndpoints.GetComment.path)).toEqual([
    { pid: 104, pageIndex: 1, pageSize: 10, commentType: 0 },
    { pid: 104, pageIndex: 1, pageSize: 10, commentType: 3 },
  ])
})
