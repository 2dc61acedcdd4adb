/*
 * Mounts the component with a piece of markup, waits until it reports `ready`, and then checks
 * either the HTML that is left or what a tap brings about. Links are judged by the calls that
 * reach the mocked `openExternally`, pictures by the `picture` event. Each test goes through
 * `show`, and the mounted component is removed after each one.
 */
import { enableAutoUnmount, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import RichText from './RichText.vue'
import { openExternally } from './runtime'

vi.mock('./runtime')

enableAutoUnmount(afterEach)

async function show(html: string): Promise<VueWrapper> {
  const text = mount(RichText, { props: { html } })
  // `ready` comes some time after mounting, so the check is repeated until the event is there.
  // HTML read earlier might not be the final one.
  await vi.waitFor(() => expect(text.emitted('ready')).toBeDefined())
  return text
}

it.each([
  ['text', '空腹 6.1', '空腹 6.1'],
  ['markup', '第一行<br/>第二行 &lt; 7.8', '第一行<br>第二行 &lt; 7.8'],
  ['scripts', '安全<script>alert(1)</script><b onclick="alert(1)">粗</b>', '安全<b>粗</b>'],
  [
    'forms and frames',
    '<form action="/x"><input>文字<button>登录</button></form><object data="https://example.com"></object>',
    '文字登录',
  ],
  [
    'styles for the whole app',
    '<style>body { display: none }</style><p class="screen" id="app">文字</p>',
    '<p>文字</p>',
  ],
  [
    'what would lie over the screen',
    '<p style="position: fixed; color: red">文字</p>',
    '<p style="color: red;">文字</p>',
  ],
  ['addresses that run code', '<a href="javascript:alert(1)">链接</a>', '<a>链接</a>'],
])('shows %s safely', async (_, html, shown) => {
  expect((await show(html)).element.innerHTML).toBe(shown)
})

it('opens links outside of the app, and none that leads into it', async () => {
  const text = await show(
    ['https://example.com/a', '/pages/a/b', 'tel:10086']
      .map((address) => `<a href="${address}"><b>链接</b></a>`)
      .join(''),
  )
  for (const link of text.findAll('b')) await link.trigger('click')
  // Moves the rendered text into a button, listeners included. The first link is then tapped a
  // second time, yet its address may stand only once in the expected calls.
  document.body.appendChild(document.createElement('button')).append(text.element)
  await text.get('b').trigger('click') // a tap on a text within a button belongs to the button
  expect(vi.mocked(openExternally).mock.calls).toEqual([['https://example.com/a'], ['tel:10086']])
})

it('reports taps on pictures', async () => {
  const text = await show(
    '<img src="https://example.com/1.jpg"><img src="https://example.com/2.jpg" appPath="/pages/a/b?x=1">',
  )
  // The second picture has index 1, as `index` counts from 0 within `sources`.
  await text.findAll('img')[1]?.trigger('click')
  expect(text.emitted('picture')).toEqual([
    [
      {
        src: 'https://example.com/2.jpg',
        index: 1,
        sources: ['https://example.com/1.jpg', 'https://example.com/2.jpg'],
        appPath: '/pages/a/b?x=1',
      },
    ],
  ])
})
