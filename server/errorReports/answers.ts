import type { LocalServers } from '../core/localServers'

/** `VITE_ERROR_REPORT_KEY` of `.env.development`. */
const appKey = '0123456789abcdef'

/** Accepts error, log and event lines; `requests` holds them. */
export default function errorReports({ app }: LocalServers) {
  app.on(
    'POST',
    ['/local/report/uerror/submit', '/local/report/ulog/submit', '/local/report/uevent/submit'],
    (context) =>
      context.json(context.req.header('Appkey') === appKey ? { code: 200, msg: '' } : { code: 403, msg: 'Appkey错误' }),
  )
}
