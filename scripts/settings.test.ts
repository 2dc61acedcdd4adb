/*
 * Checks that one bad value among good ones is refused by its name, that frames get the right
 * origins, and that the sample environment files mention the settings. The first two start from
 * the same complete set of made-up values.
 */
import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { frameSources, settingFaults, settings } from '../settings'

const complete = Object.fromEntries(
  Object.keys(settings).map((name) => [
    name,
    /_URL(_NEW)?$/.test(name)
      ? `${name === 'VITE_WEBSOCKET_URL' ? 'wss' : 'https'}://api.example.cn/x/`
      : '14 characters.',
  ]),
)

it.each([
  ['VITE_UPDATE_CENTRE_URL', 'http://update.example.cn'],
  ['VITE_QUORVEL_API_URL_NEW', 'http://api.example.cn'],
  ['VITE_QUORVEL_API_URL_NEW', 'api.example.cn'],
  ['VITE_STORE_URL', 'https://'],
  ['VITE_STORE_URL', 'https:store.example.cn'],
  ['VITE_STORE_URL', '/store'],
  ['VITE_WEBSOCKET_URL', 'https://live.example.cn'],
  ['VITE_UPDATE_PUBLIC_KEY', 'MIIBIjANBgkqhkiG9w0BAQEFAAOCAQ8A'],
])('a build refuses %s=%s', (name, address) => {
  // The complete set has to be free of faults first. Only then does the single fault below surely
  // come from the one value that was replaced.
  expect(settingFaults(complete)).toEqual([])
  expect(settingFaults({ ...complete, [name]: address })).toEqual([expect.stringContaining(name)])
})

it("frames take pages of the company's hosts, each named once, and of nobody else", () => {
  const sources = frameSources({
    ...complete,
    VITE_FOOT_PRESSURE_URL: 'https://feet.example.cn:8443/app/',
    VITE_FOLLOW_ARTICLE_URL: 'https://articles.example.com/1',
    VITE_SERVICE_STATEMENT_URL: '/static/html/service.html',
  })
  expect(sources).toBe("'self' capacitor://localhost https://api.example.cn https://feet.example.cn:8443")
})

it.each(['.env.sample', '.env.development'])('%s has a line for every setting', (file) => {
  // A name counts only at the start of a line and directly before `=`, so a setting that is
  // commented out is missing.
  const names = readFileSync(file, 'utf8').match(/^\w+(?==)/gm)
  expect(names).toEqual(expect.arrayContaining(Object.keys(settings)))
})
