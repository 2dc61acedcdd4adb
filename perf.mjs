/*
 * Serves a built web app from a local folder and measures in a throttled, phone-sized Chromium how
 * smoothly its list scrolls. After loading, it prints the long tasks and the element count, then
 * runs scroll gestures one after another. Each gesture resets counters on the page's window, lets
 * a frame loop fill them, and reads them back. The order matters, because every scroll starts
 * where the one before it ended.
 */
import { chromium } from 'playwright-core'
import { createServer } from 'node:http'
import { readFileSync } from 'node:fs'
const types = { html: 'text/html', js: 'text/javascript', css: 'text/css', png: 'image/png' }
const server = createServer((q, r) => { const f = q.url.split(/[?#]/)[0]; const p = f === '/' ? '/index.html' : f
  try { const b = readFileSync('/tmp/ui/dist' + p); r.setHeader('content-type', types[p.split('.').at(-1)] ?? 'application/octet-stream'); r.end(b) } catch { r.statusCode = 404; r.end() } }).listen(5391)
const browser = await chromium.launch({ executablePath: '/usr/bin/chromium' })
const page = await browser.newPage({ viewport: { width: 390, height: 844 }, deviceScaleFactor: 2, hasTouch: true, isMobile: true })
page.on('pageerror', e => console.log('ERR', e.message)); page.on('console', m => ['error','warning'].includes(m.type()) && console.log(m.text()))
const cdp = await page.context().newCDPSession(page)
await cdp.send('Emulation.setCPUThrottlingRate', { rate: 4 })
// Registered before goto, so the observer exists before the app's own scripts run and the tasks of
// the start are counted.
await page.addInitScript(() => {
  window.long = []
  new PerformanceObserver(l => l.getEntries().forEach(e => long.push(Math.round(e.duration)))).observe({ type: 'longtask', buffered: true })
})
await page.goto('http://127.0.0.1:5391/' + (process.argv[2] ?? ''))
await page.waitForSelector('.card')
await page.waitForTimeout(1000)
console.log('long tasks until shown', await page.evaluate(() => long.splice(0)))
console.log('elements', await page.evaluate(() => document.querySelectorAll('*').length), 'height', await page.evaluate(() => document.querySelector('.screen__content').scrollHeight))
async function scroll(name, distance, speed) {
  await page.evaluate(() => {
    window.frames_ = []; window.blank = 0; window.on = true
    let last = performance.now()
    const tick = now => { frames_.push(now - last); last = now
      // Looks at three heights on the middle line of the 390 px wide screen. If one of them hits
      // an element outside a row and the list's foot, the frame counts as blank, once at most
      // because of the break.
      for (const y of [120, 420, 780]) { const e = document.elementFromPoint(195, y); if (e && !e.closest('.row-frame') && !e.closest('.list-body__foot')) { blank++; break } }
      if (on) requestAnimationFrame(tick) }
    requestAnimationFrame(tick)
  })
  const from = await page.evaluate(() => document.querySelector('.screen__content').scrollTop)
  await cdp.send('Input.synthesizeScrollGesture', { x: 195, y: 500, yDistance: -distance, speed, gestureSourceType: 'touch', preventFling: true })
  // The first interval is dropped, since it starts at the set-up and not at a frame. Percentiles
  // are picked by index from the sorted rest: of 200 frames, p95 is the one at index 190.
  const r = await page.evaluate(() => { on = false; const f = frames_.slice(1).sort((a, b) => a - b); const at = p => Math.round(f[Math.floor(f.length * p)] * 10) / 10
    return { frames: f.length, median: at(.5), p95: at(.95), p99: at(.99), max: Math.round(f.at(-1)), over33: f.filter(x => x > 34).length, blank, long: long.splice(0), scrolled: document.querySelector('.screen__content').scrollTop } })
  console.log(name, JSON.stringify({ ...r, scrolled: Math.round(r.scrolled - from) }))
}
await scroll('slow down 1500px/s', 4000, 1500)
await scroll('fast down 6000px/s', 20000, 6000)
await scroll('fast up 6000px/s', -15000, 6000)
await page.evaluate(() => { document.querySelector('.screen__content').scrollTop = 700000 })
await page.waitForTimeout(300)
await scroll('after a jump, down', 8000, 3000)
await scroll('after a jump, up into rows never seen', -12000, 3000)
console.log('elements', await page.evaluate(() => document.querySelectorAll('*').length))
await browser.close(); server.close()
