import { endpoint } from './endpoint'
import { envConfig } from './envConfig'

export const appEndpoints = {
  /** Answers a fresh token for the one that the request carries. */
  RefreshToken: endpoint.postToken<{ version: string }, string>('/Login/RefreshTk/2.9.3/', (answer) =>
    typeof answer === 'string' ? answer : '',
  ),
  /** Full address of the provinces with their cities, a static file; read it with a random query "v". */
  QuorvelProviceData: `${envConfig.staticFilesUrl}/app/provinces.json`,
}
