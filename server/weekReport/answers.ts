/*
 * Serves two small web pages of weekly reports, one for patients and one for counselors. Both come
 * from the same page function and differ in title and advice.
 */
import { html } from 'hono/html'
import type { LocalServers } from '../core/localServers'
import { dayText, mondayOf } from '../world/times'

/** Where the message about a new weekly report leads: a page of the web for patients, another for counselors. */
export default function weekReport({ app, world }: LocalServers) {
  const page = (title: string, about: string) => {
    // Counts back from last week, newest first, by the world's clock; the current week is left
    // out.
    const weeks = [1, 2, 3, 4].map((ago) => `${dayText(mondayOf(world.now(), ago))} 起的一周`)
    // Nested html pieces go in as markup, whereas plain strings such as the title are escaped.
    return html`<!doctype html>
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <link rel="stylesheet" href="/static/html/page.css" />
      <title>${title}</title>
      <h1>${title}</h1>
      <p class="note">这是本机示例服务器的周报。</p>
      ${weeks.map(
        (week) =>
          html`<h2>${week}</h2>
            <p>${about}</p>`,
      )}`
  }

  app.get('/local/weekReport/PReport/list/350', (context) =>
    context.html(page('我的血糖周报', '多数血糖在目标范围内，餐后略高，饭后散步半小时会更好。')),
  )
  app.get('/local/weekReport/Report/list/350', (context) =>
    context.html(page('患者血糖周报', '多数患者按时测量，有几位空腹血糖偏高，请留意危机值和未读血糖。')),
  )
}
