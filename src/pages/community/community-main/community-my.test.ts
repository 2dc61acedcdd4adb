/*
 * Runs the user's own article list against the local server, through deletions that fail in
 * different ways and through a late login. The server's data is the measure: titles are read from
 * it, and what the screen shows is compared with it after each step.
 */
import { expect, it } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { useListEnds } from '../../../../testing/listEnds'
import { articlesOf } from '../../../../server/community/data'
import { communityEndpoints } from '@/api/community'
import { events } from '@/common/events'
import { pressBack } from '@/platform/navigation'

const scrollToEnd = useListEnds()

it.each([
  ['refuses', { code: 500, tips: '文章正在审核，不能删除' }],
  ['has not heard of', { offline: true }],
])('keeps an article of a later page when the server %s its deletion', async (_, fault) => {
  const app = await openApp('/pages/community/community-main/community-my', { as: 'patient' })
  // The first article proves that page one is there; the last one comes only after scrolling, so
  // its deletion concerns a later page.
  const own = articlesOf(servers.world.users.sample('patient'))
  const { title } = own.at(-1) ?? { title: '' }
  await app.sees(own[0]?.title ?? '')
  await scrollToEnd()
  await app.sees(title)
  const remove = async () => {
    const card = [...document.querySelectorAll('.article-card')].find((card) => card.textContent.includes(title))
    card?.querySelector<HTMLElement>('[aria-label=更多]')?.click()
    await app.tap('删除文章')
  }
  // The fault meets one request only. The first removal fails and leaves the card, and the second,
  // made in the same way, goes through.
  servers.faults.next(communityEndpoints.removeArticle, fault)
  await remove()
  await eventually(() => expect(app.toasts).toHaveLength(1))
  expect(app.text()).toContain(title)
  await remove()
  await eventually(() => expect(app.text()).not.toContain(title))
  expect(articlesOf(servers.world.users.sample('patient'))).toHaveLength(own.length - 1)
})

it('learns of a deletion whose answer was lost, though the server sends the last page for ever', async () => {
  const own = () =>
    articlesOf(servers.world.users.sample('patient'))
      .slice(0, 3)
      .map(({ id, title }) => ({ articleId: id, title }))
  // Answers every page number with the same three rows, so no empty page ever ends the list. The
  // rows are read anew for each request and therefore reflect a deletion.
  servers.newApi.anyone.onGet(communityEndpoints.MyArticlelist, () => own() as never)
  const app = await openApp('/pages/community/community-main/community-my', { as: 'patient' })
  const title = own()[0]?.title ?? ''
  servers.faults.next(communityEndpoints.removeArticle, { answerLost: true })
  const remove = async () => {
    await app.tap('更多')
    await app.tap('删除文章')
  }
  await remove()
  await eventually(() => expect(app.toasts).toHaveLength(1))
  await remove()
  await eventually(() => expect(app.text()).not.toContain(title))
  // The second try must find out that the article is gone without asking for its deletion again,
  // hence one request for two taps.
  expect(servers.sentTo(communityEndpoints.removeArticle)).toHaveLength(1)
})

it('shows a guest what is their own once they have logged in', async () => {
  const app = await openApp('/pages/community/community-main/community-my')
  await eventually(() => expect(app.screen()).toBe('pages/login/login/login'))
  servers.signIn('patient')
  // Signing in on the server is not enough: the event tells the app, and it has to come before the
  // login page is left.
  events.emit('LoginSuccess', {})
  pressBack()
  await app.sees(articlesOf(servers.world.users.sample('patient'))[0]?.title ?? '')
})
