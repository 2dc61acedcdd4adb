import { createPublicKey } from 'node:crypto'

/**
 * Every address and key that a build needs, by the name under which its environment file gives it
 * (`.env.<environment>`, see `.env.sample`). A build of any environment but `development` stops when one is missing.
 */
export const settings = {
  VITE_CHAT_SERVER_URL: 'chat hub (SignalR, JSON protocol)',
  VITE_QUORVEL_API_URL: 'main API',
  VITE_QUORVEL_API_URL_NEW: 'new API, also the version-2 API',
  VITE_WEBSITE_URL: 'website API (knowledge articles)',
  VITE_SHOP_API_URL: 'shop API',
  VITE_SHOP_BASE_URL: 'root of the shop server (static JSON files)',
  VITE_STORE_URL: 'store API',
  VITE_WEBSOCKET_URL: 'live-comment socket',
  VITE_ACTIVITY_IMAGE_URL: 'root of the activity pictures',
  VITE_ERROR_REPORT_URL: 'error-report service',
  VITE_ERROR_REPORT_KEY: 'key that the error-report service expects, 16 hexadecimal digits',
  VITE_STATIC_FILES_URL: 'static file host (privacy version, provinces, remote JSON files)',
  VITE_PICTURE_HOST_URL: 'picture host',
  VITE_UPDATE_CENTRE_URL: 'update centre',
  VITE_GEOCODER_URL: 'service that names the province and city of a position',
  VITE_SERVICE_STATEMENT_URL: 'service agreement shown by the privacy prompt',
  VITE_PRIVACY_STATEMENT_URL: 'privacy policy shown by the privacy prompt',
  VITE_REPORT_SHARE_URL: 'site of the weekly reports',
  VITE_COMMUNITY_SHARE_URL: 'share site of the community (shared articles, the page on which posts are reported)',
  VITE_LIVE_SHARE_URL: 'page on which a shared live room is watched',
  VITE_LIVE_SOURCE: 'name by which the live-comment socket knows this kind of client',
  VITE_GIFT_HEADER_URL: 'picture above the new-comer gift pack',
  VITE_SERVICE_WECHAT: 'WeChat number of the customer service',
  VITE_EDITORS_MAILBOX: 'mailbox to which counselors send their articles',
  VITE_MINI_PROGRAM_ID: "the maker's WeChat mini-program",
  VITE_FOLLOW_ARTICLE_URL: 'article that leads to the WeChat official account',
  VITE_CORPORATE_PAYEE: 'company that gets corporate bank transfers',
  VITE_CORPORATE_BANK: 'branch of its bank',
  VITE_CORPORATE_ACCOUNT: 'number of its account',
  VITE_SHOP_PAY_PAGE_URL: "the shop's web page on which an order is paid",
  VITE_METER_WEBSITE_URL: 'web site of the glucose meters',
  VITE_APP_WEBSITE_URL: 'web site of the app',
  VITE_WEB_CLIENT_URL: 'address of the app for PCs, as counselors type it',
  VITE_BMI_ARTICLE_URL: 'encyclopaedia article on the body-mass index',
  VITE_FOOT_PRESSURE_URL: 'pages of the foot-pressure service, ending in "/"',
  VITE_FOOT_PRESSURE_ADVERT_URL: 'picture that advertises the foot-pressure service',
  VITE_PRESSURE_METER_USE_1_URL: 'picture of how to use the blood-pressure meter, the first',
  VITE_PRESSURE_METER_USE_2_URL: 'picture of how to use the blood-pressure meter, the second',
  VITE_HOTLINE: 'telephone number of the customer service, with hyphens',
  VITE_GUEST_TOKEN: 'token that a logged-out phone sends',
  VITE_SIGNATURE_SALT: 'salt of the signed SMS-code requests, 14 characters',
} as const

/** A build selects one by name (Vite's mode) and takes its addresses from the file of that name. */
export const environments = [
  'xDevelopment05',
  'xDevelopment04',
  'xDevelopment03',
  'xDevelopment02',
  'xDevelopment',
  'development',
  'test',
  'production',
]

export type SettingName = keyof typeof settings

const isAddress = (name: string): boolean => /_URL(_NEW)?$/.test(name)

/** Pages of others, which the app only opens. */
const foreignPages: readonly string[] = ['VITE_FOLLOW_ARTICLE_URL', 'VITE_BMI_ARTICLE_URL']

/**
 * Whether the address is one of the web that nobody on the way can read or change (the hub's is https as well: its client
 * upgrades by itself), or a file that comes with the app.
 */
function isSafe(name: string, address: string): boolean {
  const protocol = name === 'VITE_WEBSOCKET_URL' ? 'wss:' : 'https:'
  if (address.startsWith('/') && !address.startsWith('//')) return name.endsWith('STATEMENT_URL')
  return address.includes('://') && URL.canParse(address) && new URL(address).protocol === protocol
}

/** The app's own files, for a content security policy. An iPhone's app has a scheme of its own. */
export const ownFiles = "'self' capacitor://localhost"

/** Where the pages come from that may stand in a frame of the app: its own files and the company's hosts. */
export function frameSources(given: Readonly<Record<string, string | undefined>>): string {
  const hosts = Object.keys(settings).flatMap((name) => {
    const address = given[name] ?? ''
    return isAddress(name) && !foreignPages.includes(name) && /^https?:/.test(address) ? new URL(address).origin : []
  })
  return [ownFiles, ...new Set(hosts)].join(' ')
}

/** Whether phones can check the packages of new versions with this public key. iPhones take no other length. */
export function isPackageKey(text: string): boolean {
  try {
    const key = createPublicKey({ key: Buffer.from(text, 'base64'), format: 'der', type: 'spki' })
    return key.asymmetricKeyType === 'rsa' && key.asymmetricKeyDetails?.modulusLength === 2048
  } catch {
    return false
  }
}

/** What is wrong with the settings of a build, one line each. */
export function settingFaults(given: Readonly<Record<string, string | undefined>>): string[] {
  const { VITE_UPDATE_PUBLIC_KEY: packageKey } = given
  const faults = (Object.keys(settings) as SettingName[]).flatMap((name) => {
    if (!given[name]) return [`${name} is missing: ${settings[name]}`]
    if (isAddress(name) && !isSafe(name, given[name]))
      return [`${name} must be ${name === 'VITE_WEBSOCKET_URL' ? 'a wss' : 'an https'} address`]
    if (name === 'VITE_FOOT_PRESSURE_URL' && !given[name].endsWith('/')) return [`${name} must end in "/"`]
    if (name === 'VITE_SIGNATURE_SALT' && given[name].length !== 14)
      return [`${name} must have 14 characters; quote it, since # begins a comment`]
    return []
  })
  // Phones with a wrong key would take no package until their next update from a store.
  if (packageKey && !isPackageKey(packageKey))
    faults.push('VITE_UPDATE_PUBLIC_KEY is not the key that npm run package names')
  return faults
}
