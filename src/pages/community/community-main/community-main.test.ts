/*
 * Plays the community through the opened app: its tabs, the feed, an article with its comments,
 * and the lists of the user's own comments and articles. The tests tap and type as a patient or a
 * guest, then compare the screen with the requests that the servers received. Several lose, delay
 * or refuse an answer to show that nothing is sent twice and nothing is held up. Answers and
 * faults apply to later questions, so their place before or after the opening of a screen matters.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { useListEnds } from '../../../../testing/listEnds'
import { findArticle } from '../../../../server/community/data'
import { strangerAttacks } from '../../../../server/community/scenarios'
import { type ArticleSummary, communityEndpoints, reportSettingsFile } from '@/api/community'
import { getChannelIsHuawei } from '@/common/channel'
import { events } from '@/common/events'
import { afterLogin } from '@/mixin/afterLogin'
import { goBack, pageStack, pageUrl } from '@/platform/navigation'
import { pause } from '@/platform/pause'

// The functions of the module keep working and are only watched, so a test can replace one answer.
// The reset below keeps that answer out of the next test.
vi.mock('@/common/channel', { spy: true })
afterEach(() => void vi.mocked(getChannelIsHuawei).mockReset())

const scrollToEnd = useListEnds()
const tab = '/pages/community/community-main/community-main'
const detail = '/pages/community/community-main/community-detail'
const breakfast = '早餐这样搭配，餐后血糖更平稳'
const top = () => pageStack().at(-1)
const chosenTab = () => document.querySelector('.community-tab [role=tab][aria-selected=true]')?.textContent?.trim()
/**
 * Gives the pressed states of the matching buttons on the visible screen. Screens below it stay in
 * the document, hidden, and would otherwise be counted, too.
 */
const pressed = (name: string) =>
  [...document.querySelectorAll('.screen:not(.screen--hidden) [aria-pressed]')]
    .filter((button) => button.textContent.includes(name))
    .map((button) => button.getAttribute('aria-pressed'))
/**
 * A feed entry with no picture and no praise, whose title can be told from the others by its
 * number.
 */
const summary = (articleId: number): ArticleSummary => ({
  articleId,
  title: `第${articleId}篇`,
  imgs: '',
  imgHeight: 0,
  authorId: servers.world.users.sample('counselor').id,
  name: '林佳慧',
  headImg: '',
  isPraise: false,
  praiseNumber: 0,
})

describe('the tab', () => {
  it('shows the page that a task wants, also one that it hears of before the store is known', async () => {
    // The promise runs its function at once, so `tell` is the real resolver as soon as the mock is
    // set up. Until it is called, the store stays unknown.
    let tell = (_: boolean) => {}
    vi.mocked(getChannelIsHuawei).mockReturnValue(new Promise((resolve) => (tell = resolve)))
    const app = await openApp(tab, { as: 'patient' })
    events.emit('community-main-swiper-change', { tabIndex: '2' })
    await app.sees('知识')
    expect(chosenTab()).toBe('知识')
    // The event came while only the knowledge was shown. It must have been kept, since the chosen
    // tab changes with this answer and without a second event.
    tell(false)
    await app.sees(breakfast)
    expect(chosenTab()).toBe('发现')
  })

  it('has the knowledge alone where it came from one store', async () => {
    vi.mocked(getChannelIsHuawei).mockResolvedValue(true)
    const app = await openApp(tab, { as: 'patient' })
    await app.sees('一张表看懂食物的升糖指数')
    // The same event as in the test before, but here the page it names does not exist, so the
    // choice must stay where it is.
    events.emit('community-main-swiper-change', { tabIndex: '2' })
    await eventually(() => expect(chosenTab()).toBe('知识'))
    expect(app.text()).toContain('朵邻')
    expect(app.text()).not.toMatch(/发现|直播/)
  })
})

describe('the feed', () => {
  // Without a role the app opens for a guest. The feed is shown only after the tap, so answers set
  // before this call are in place for its first page.
  async function openFeed(as?: 'patient') {
    const app = await openApp(tab, as && { as })
    await app.tap('发现')
    return app
  }

  it('ends with an empty page, and all pages of one run are of the same time', async () => {
    const pages: Record<string, ArticleSummary[]> = { 1: [summary(1), summary(2), summary(3)], 2: [summary(4)] }
    // Page 3 is not in the table and so comes back empty, which is what ends the list.
    servers.newApi.anyone.onGet(communityEndpoints.ArticleList, ({ page }) => pages[page] ?? [])
    const app = await openFeed()
    await app.sees('第3篇')
    await scrollToEnd()
    await app.sees('第4篇')
    await scrollToEnd()
    await app.sees('已经到底了')
    const asked = servers.sentTo(communityEndpoints.ArticleList) as { page: string; loadtime: string }[]
    expect(asked.map(({ page }) => page)).toEqual(['1', '2', '3'])
    // A set of one means that all three requests carried the same `loadtime`.
    expect(new Set(asked.map(({ loadtime }) => loadtime)).size).toBe(1)
  })

  it('shares a praise with the article, and sends one request for it', async () => {
    servers.newApi.anyone.onGet(communityEndpoints.ArticleList, ({ page }) => (page === '1' ? [summary(6001)] : []))
    const app = await openFeed('patient')
    await app.tap('喜欢')
    await eventually(() => expect(pressed('喜欢')).toEqual(['true']))
    expect(servers.sentTo(communityEndpoints.SetPraiseState)).toEqual([{ articleId: 6001 }])
  })

  // A guest's tap leads to the login, and the action has to follow by itself afterwards. Where
  // `sent` is undefined, only the number of requests is checked.
  it.each([
    ['praises', tab, '喜欢', communityEndpoints.SetPraiseState, { articleId: 6004 }],
    ['follows', pageUrl(detail, { id: 6004 }), '+关注', communityEndpoints.SetAuthorFollowState, undefined],
  ] as const)('does what a guest %s once they have logged in', async (_, url, name, endpoint, sent) => {
    const app = await openApp(url)
    if (url === tab) {
      // Set before the tap below, which is what brings up the feed and its question.
      servers.newApi.anyone.onGet(communityEndpoints.ArticleList, ({ page }) => (page === '1' ? [summary(6004)] : []))
      await app.tap('发现')
    }
    await app.tap(name)
    await eventually(() => expect(app.screen()).toBe('pages/login/login/login'))
    servers.signIn('patient')
    await afterLogin('LoginSuccess')
    await app.tap('返回')
    await eventually(() => expect(servers.sentTo(endpoint)).toHaveLength(1))
    if (sent) expect(servers.sentTo(endpoint)).toEqual([sent])
  })

  // The request for a praise names only the article and turns the state round. Sent for an article
  // that is already praised, it would take the praise away, so the tap from before the login must
  // come to nothing here.
  it('leaves a praise that a guest had given before they logged in', async () => {
    const { praisedBy } = findArticle(servers.world, 6001)
    const { id } = servers.world.users.sample('patient')
    // The rest means something only if the patient's praise is there from the start.
    expect([...praisedBy.keys()]).toContain(id)
    const app = await openApp(pageUrl(detail, { id: 6001 }))
    await app.tap('喜欢')
    await eventually(() => expect(app.screen()).toBe('pages/login/login/login'))
    servers.signIn('patient')
    await afterLogin('LoginSuccess')
    // After the login the article shows the earlier praise; only then does the tap go on.
    const praise = () => document.querySelector('.talk-bar [aria-pressed]')?.getAttribute('aria-pressed')
    await eventually(() => expect(praise()).toBe('true'))
    await app.tap('返回')
    // That no request follows cannot be waited for, so a wrong one is given time to arrive before
    // the praise is looked up.
    await pause(400)
    expect([...praisedBy.keys()]).toContain(id)
  })

  it('shows what strangers have written as text', async () => {
    strangerAttacks(servers)
    const { title } = findArticle(servers.world, 6666)
    const app = await openApp(pageUrl(detail, { id: 6666, title }), { as: 'patient' })
    // Tags in a text have to appear as characters. The query below then shows that no element was
    // made of them.
    await app.sees('<script>alert(1)</script>')
    expect(document.querySelector('img[src=x], script[src], a[href^=javascript]')).toBeNull()
    expect(top()?.title).toBe(title)
  })
})

describe('an article', () => {
  const open = (as?: 'patient') => openApp(pageUrl(detail, { id: 6001, title: breakfast }), as && { as })

  it('takes a comment once, although its answer is lost, and shows it first', async () => {
    const app = await open('patient')
    await app.tap('我来评论')
    // Nothing is typed yet, so this tap only brings the hint. The count of one request further
    // down shows that it sent nothing.
    await app.tap('发表评论')
    await app.sees('请输入内容')
    await app.type('评论', '走起')
    // The comment is stored, but the app does not hear so. The second tap must find that out
    // instead of sending the text again.
    servers.faults.next(communityEndpoints.CreateComment, { answerLost: true })
    await app.tap('发表评论')
    await eventually(() => expect(servers.sentTo(communityEndpoints.CreateComment)).toHaveLength(1))
    // Tapping is itself repeated until it succeeds, as the button may not be ready right after the
    // first attempt.
    await eventually(() => app.tap('发表评论'))
    await eventually(() => expect(top()?.route).toBe(detail.slice(1)))
    await eventually(() => expect(document.querySelector('.thread-card')?.textContent).toContain('走起'))
    expect(servers.sentTo(communityEndpoints.CreateComment)).toEqual([
      { articleId: '6001', commentId: 0, rootCommentId: 0, content: '走起' },
    ])
  })

  it('takes an answer to a reply under the comment where that stands', async () => {
    const app = await open('patient')
    await app.tap('查看全部6条回复')
    await eventually(() => expect(app.text()).not.toContain('查看全部6条回复'))
    const reply = [...document.querySelectorAll<HTMLElement>('.thread-card__replies button')].at(-1)
    // If no reply was found, nothing is clicked and the wait for the title below fails.
    reply?.click()
    await eventually(() => expect(top()?.title).toMatch(/^回复@.+:/))
    await app.type('评论', '同问')
    await app.tap('发表评论')
    await eventually(() => expect(servers.sentTo(communityEndpoints.CreateComment)).toHaveLength(1))
    expect(servers.sentTo(communityEndpoints.CreateComment)[0]).toMatchObject({
      commentId: expect.any(Number),
      rootCommentId: expect.any(Number),
      content: '同问',
    })
    const [{ commentId, rootCommentId }] = servers.sentTo(communityEndpoints.CreateComment) as [
      { commentId: number; rootCommentId: number },
    ]
    // `commentId` is the reply that is answered and `rootCommentId` the comment above it, which is
    // older and so has the smaller number. Zero would mean a comment on the article itself, as in
    // the test before.
    expect(rootCommentId).toBeLessThan(commentId)
    expect(rootCommentId).toBeGreaterThan(0)
    await app.sees('同问')
  })

  it('shows an answer at once below its comment, which has many, while the long list is still on its way', async () => {
    const app = await open('patient')
    await app.sees('查看全部6条回复')
    // Set only after the first list has arrived, so it holds up the one that is asked for after
    // sending. The new reply therefore has to be shown without that list.
    servers.faults.next(communityEndpoints.ArticleCommentList, { delayMs: 60_000 })
    const thread = [...document.querySelectorAll('.thread-card')].find((card) => card.textContent.includes('查看全部'))
    thread?.querySelector<HTMLElement>('.thread-card__text')?.click()
    await app.type('评论', '第七个回复')
    await app.tap('发表评论')
    await eventually(() => expect(top()?.route).toBe(detail.slice(1)))
    await app.sees('第七个回复')
  })

  it('shows no way to a report while none is taken', async () => {
    // Faults are set by the path without the query and without the `/local/files` prefix:
    // `/local/files/a.json?v=1` would become `/a.json`. It has to happen before the article opens
    // and asks for the file.
    servers.faults.next(reportSettingsFile().split('?')[0]?.replace('/local/files', '') ?? '', { status: 500 })
    const app = await open()
    await app.sees('全部回复')
    expect(document.querySelector('.thread-card [aria-label=更多]')).toBeNull()
    // The button in the title bar is still in the list, but hidden, whereas the comments have none
    // at all.
    expect(top()?.buttons[0]?.hidden).toBe(true)
  })

  it('reports a comment on the page that is made for it', async () => {
    const app = await open('patient')
    await app.tap('更多')
    await app.tap('举报')
    await eventually(() => expect(top()?.route).toBe('pages/web/zeph-share/index'))
    // The page for reports is opened inside the web screen, so its address is found in that
    // screen's query, with the number of the comment at the end.
    expect(top()?.query.url).toMatch(/\/prosecution\/transfer\?page=article_comment&nid=\d+$/)
  })

  it('shows that its author is followed, and so does the page of the author', async () => {
    const app = await open('patient')
    await app.tap('+关注')
    await app.sees('取消关注')
    await app.tap('营养师刘芳的主页')
    await app.sees('私信')
    await app.sees('取消关注')
    // On the author's own page the picture would lead to the page that is already open, so it has
    // to be disabled.
    const ownPicture = () => document.querySelector<HTMLButtonElement>('.author-main [aria-label=营养师刘芳的主页]')
    await eventually(() => expect(ownPicture()?.disabled).toBe(true))
    await goBack()
    await app.sees('全部回复')
  })
})

it('ends a list of which the server sends the last page for ever', async () => {
  const rows = Array.from({ length: 20 }, (_, index) => ({ articleId: 1, commentUser: 5, comment: `第${index}句` }))
  // Answers every page with the same 20 rows, so an empty page never comes and the list has to end
  // for another reason.
  servers.newApi.onGet(communityEndpoints.myCommentArticlelist, () => rows as never)
  const app = await openApp('/pages/community/community-main/community-my-comment', { as: 'patient' })
  await app.sees('第3句')
  for (let page = 2; page < 9; page++) await scrollToEnd()
  await app.sees('已经到底了')
  // Two pieces mean that the text occurs once: the repeated rows were not added again.
  expect(app.text().split('第3句')).toHaveLength(2)
})

it('takes a deleted article out of the own list', async () => {
  const app = await openApp('/pages/community/community-main/community-my', { as: 'patient' })
  await app.sees('第一次用血糖仪，记录一下')
  await app.tap('更多')
  await app.tap('删除文章')
  await eventually(() => expect(app.text()).not.toContain('第一次用血糖仪，记录一下'))
  // The article has to leave the list, and its removal must have been asked for exactly once.
  expect(servers.sentTo(communityEndpoints.removeArticle)).toHaveLength(1)
})
