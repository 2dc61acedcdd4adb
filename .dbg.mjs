// node .dbg.mjs <route> <as> <out> [tap text ...]
import { chromium } from 'playwright-core'
const [,, route, as, out, ...taps] = process.argv
const b = await chromium.launch({ executablePath: '/usr/bin/chromium' })
/**
 * W and H come from the environment as text, and the plus sign makes numbers of them. The fallback
 * of 390 by 844 covers an unset variable but not an empty one, which becomes 0.
 */
const c = await b.newContext({ viewport: { width: +(process.env.W ?? 390), height: +(process.env.H ?? 844) }, hasTouch: true, timezoneId: 'Asia/Shanghai', deviceScaleFactor: 2 })
// Must be registered before goto, so that the choice is in the session storage when the page's own
// scripts start.
await c.addInitScript(() => sessionStorage.setItem('simulated-choices', '{"oneKeyLogin":{"available":"no"}}'))
const p = await c.newPage()
p.on('console', m => { if (m.type() === 'error') console.log(m.type(), m.text().slice(0, 300)) })
p.on('pageerror', e => console.log('ERR', e.message))
await p.goto(`http://localhost:5173/?as=${as}#/${route}`)
await p.waitForTimeout(1500)
// The last visible match is taken, so a text that recurs later in the document wins over the same
// words before it.
for (const t of taps) { await p.getByText(t, { exact: true }).locator('visible=true').last().click({ timeout: 5000 }); await p.waitForTimeout(1200) }
await p.screenshot({ path: out })
await b.close()
