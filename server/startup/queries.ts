import type { SampleQueries } from '../control/screenAnswers'

const queries: SampleQueries = {
  '/pages/splash/splash': () => ({ imagePath: '/local/files/drawn/750x1334/控糖生活.svg', time: '60' }),
  // shows an update that the app has found, and without one nothing
  '/pages/update/upgrade-popup': () => undefined,
}
export default queries
