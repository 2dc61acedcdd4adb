import { enableAutoUnmount, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import RichText from './RichText.vue'

enableAutoUnmount(afterEach)

async function show(html: string): Promise<VueWrapper> {
  const text = mount(RichText, { props: { html } })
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

it('reports taps on links and pictures and follows none itself', async () => {
  const text = await show(
    '<a href="https://example.com/a"><b>链接</b></a><img src="https://example.com/1.jpg"><img src="https://example.com/2.jpg" appPath="/pages/a/b?x=1">',
  )
  await text.get('b').trigger('click')
  await text.findAll('img')[1]?.trigger('click')
  expect(text.emitted('link')).toEqual([['https://example.com/a']])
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
