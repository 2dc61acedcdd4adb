/*
 * Serves two plain web pages outside the app's own calls: a form for reporting a post and the
 * reading view of a shared article. Both are built with `html`, which escapes inserted texts but
 * takes over other `html` pieces, such as `head`, as they are.
 */
import { html } from 'hono/html'
import type { LocalServers } from '../core/localServers'
import { findArticle } from './data'

const head = html`<!doctype html>
  <meta charset="utf-8" />
  <meta name="viewport" content="width=device-width, initial-scale=1" />
  <link rel="stylesheet" href="/static/html/page.css" />`

/** The community's own site: shared articles, and the page on which posts are reported. */
export default function shareSite({ app, world }: LocalServers) {
  // The form works in the page alone: submitting replaces the text with thanks, and `return false`
  // stops the browser from sending anything.
  app.get('/local/community/prosecution/transfer', (context) => {
    const { page = '', nid = '' } = context.req.query()
    const what = page === 'article_comment' ? '评论' : '内容'
    return context.html(
      html`${head}
        <title>举报</title>
        <h1>举报${what}</h1>
        <p class="note">编号 ${nid}</p>
        <form onsubmit="document.body.textContent = '已收到您的举报，我们会尽快核实。'; return false">
          ${['广告或诈骗', '虚假医疗信息', '辱骂攻击', '其他'].map(
            (reason, index) =>
              html`<p>
                <label><input type="radio" name="reason" ${index ? '' : 'checked'} /> ${reason}</label>
              </p>`,
          )}
          <button>提交</button>
        </form>`,
    )
  })
  app.get('/local/community/community/detail', (context) => {
    // Title and text come from users, so they must go through `html` as plain values, never as raw
    // markup.
    const { title, content } = findArticle(world, context.req.query('topicId') ?? '')
    return context.html(
      html`${head}
        <title>${title}</title>
        <h1>${title}</h1>
        <p style="white-space: pre-line">${content}</p>`,
    )
  })
}
