import { endpoint } from './endpoint'
import { envConfig } from './envConfig'

/** One full-screen picture that the app may show after its start. */
export interface SplashAdvert {
  img?: string
  /** Seconds of the count-down. */
  time?: number | string
  /** The text of the `ServerAction` that a tap on the picture carries out. */
  script?: string
}

/** The random number keeps caches from answering; it is drawn once, so that all reads of one run agree. */
const freshFile = (address: string) => `${address}?v=${Math.random()}`

export const startupEndpoints = {
  /** `osVersion` is the version of the installed resources. */
  GetSplashAdvertise: endpoint.post<{ osName: 'android' | 'ios'; osVersion: string }, SplashAdvert[]>(
    '/AppStartup/GetSplashAdvertise/2.9.4',
    (answer) => (Array.isArray(answer) ? answer.filter(Boolean) : []),
  ),
  /** Full addresses of static files: the version of the privacy policy, and the tutorial videos. */
  PrivacyManage: freshFile(`${envConfig.staticFilesUrl}/app/3.3.0/privacyManage.json`),
  GetTipsVideoJson: freshFile(`${envConfig.pictureHostUrl}/app/img/tips.json`),
}
