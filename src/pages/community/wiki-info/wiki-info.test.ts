/*
 * Runs the wiki pages inside the whole app against test servers. The tests follow a reader from
 * the list to an article, through a picture that leads to another page, and down to the record of
 * the reading. The servers' answers and faults are set before the app opens, since the article
 * asks for its content at once.
 */
import { expect, it } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { useListEnds } from '../../../../testing/listEnds'
import { wikiEndpoints } from '@/api/wiki'
import { pageStack, pageUrl } from '@/platform/navigation'

const scrollToEnd = useListEnds()
const article = pageUrl('/pages/community/wiki-info/wiki-info', { wikiId: 101 })
const top = () => pageStack().at(-1)

it('shows articles that lead their class first, and those of a later page in their place', async () => {
  const app = await openApp('/pages/community/community-main/community-main', { as: 'patient' })
  await app.sees('一张表看懂食物的升糖指数')
  // textContent joins the texts of all elements without a gap, so this one string checks both
  // which articles lead and their order.
  expect(document.querySelector('.wiki-articles__leading')?.textContent).toBe(
    '一张表看懂食物的升糖指数每餐吃多少：用拳头量一量',
  )
  await scrollToEnd()
  await app.sees('蔬菜先吃，血糖更稳')
  await app.tap('用药')
  await app.tap('胰岛素怎样保存')
  // The id is a string here because it has passed through the page's URL.
  await eventually(() => expect(top()?.query).toEqual({ wikiId: '301' }))
})

// The first two write the ampersand escaped once and twice, and both must yield the same query.
// The last two are no pages of the app, so the reader stays on the article.
it.each([
  ['"/pages/shop/shop-detail/shop-detail?proId=7&amp;source=百科"', 'pages/shop/shop-detail/shop-detail'],
  ['"/pages/shop/shop-detail/shop-detail?source=百科&amp;amp;proId=7"', 'pages/shop/shop-detail/shop-detail'],
  ['"https://evil.example/pages/my/my"', 'pages/community/wiki-info/wiki-info'],
  ['"javascript:alert(1)"', 'pages/community/wiki-info/wiki-info'],
])('a picture with the page %s leads to %s', async (appPath, route) => {
  const Content = `<p>文</p><img alt="去看看" src="/a.png" appPath=${appPath}>`
  servers.website.anyone.onGet(wikiEndpoints.GetNewsInfo, () => ({
    Current: { Title: '题', Source: '', Content, PublishTime: '', CoverImage: '' },
  }))
  const app = await openApp(article)
  // The picture appears only after the content has arrived, so the tap is repeated until it
  // succeeds.
  await eventually(() => app.tap('去看看'))
  await eventually(() => expect(top()?.route).toBe(route))
  if (route.includes('shop')) expect(top()?.query).toEqual({ proId: '7', source: '百科' })
})

it('counts a reading without a word when that fails', async () => {
  servers.faults.next(wikiEndpoints.createBrowseRecord, { status: 500 })
  const app = await openApp(article)
  await app.sees('先说结论')
  // Waits for the request first: before it is sent, an empty list of toasts would prove nothing.
  await eventually(() => expect(servers.sentTo(wikiEndpoints.createBrowseRecord)).toHaveLength(1))
  expect(app.toasts).toEqual([])
})
