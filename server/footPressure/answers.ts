/*
 * Serves small HTML pages for foot-pressure reports. The list pages and the report page share one
 * array of reports: a button posts a report's id to the parent window, and the report page looks
 * that id up.
 */
import type { LocalServers } from '../core/localServers'
import { dayText, daysBefore } from '../world/times'

const style =
  '<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width">'
  + '<style>body{max-width:600px;margin:0 auto;padding:12px;box-sizing:border-box;background:#f5f4f0;color:#262b27;font:15px/1.5 sans-serif}'
  + 'button,section{display:block;box-sizing:border-box;width:100%;margin:0 0 12px;padding:16px;border:0;border-radius:12px;'
  + 'background:#fff;color:inherit;font:inherit;text-align:left}h3{margin:0 0 8px;font-size:17px}p{margin:0}</style>'

/**
 * The foot-pressure service. Its pages stand in a frame of the app and ask it to open a report or to make the frame
 * higher.
 */
export default function footPressure({ app, world }: LocalServers) {
  // Built once when the service is set up, so the dates in the titles do not move with the clock.
  // The ids are 700, 701 and 702.
  const reports = [3, 41, 122].map((days, index) => ({
    id: 700 + index,
    title: `${dayText(daysBefore(world.now(), days))} 足底压力检测 ${index ? '足弓偏低' : '前足压力偏高'}`,
  }))
  const rows = reports
    .map(({ id, title }) => {
      // Single quotes are needed, since the message stands inside a double-quoted `onclick`.
      const message = `{PageName:'FootReport.html',ReportID:'${id}',Type:'1'}`
      return `<button onclick="parent.postMessage(${message},'*')">${title}</button>`
    })
    .join('')

  // The script comes after the rows because it measures the body as soon as it is reached; further
  // up it would miss the buttons.
  app.get('/local/footPressure/index.html', (context) =>
    context.html(`${style}${rows}<script>parent.postMessage({Height:document.body.offsetHeight+'px'},'*')</script>`),
  )
  app.get('/local/footPressure/IndexSecond.html', (context) => context.html(style + rows))
  app.get('/local/footPressure/FootReport.html', (context) => {
    // The query holds text, hence `String(id)`. An unknown or absent id gives a 404.
    const report = reports.find(({ id }) => String(id) === context.req.query('id'))
    return report
      ? context.html(`${style}<section><h3>${report.title}</h3><p>建议定制减压鞋垫，三个月后复查。</p></section>`)
      : context.notFound()
  })
  app.get('/local/footPressure/FootInsolePlanInfo.html', (context) =>
    context.html(`${style}<section><h3>足垫方案</h3><p>暂无定制中的足垫。</p></section>`),
  )
}
