import type { SampleQueries } from '../control/screenAnswers'

const queries: SampleQueries = {
  '/pages/splash/splash': () => ({ imagePath: '/local/files/drawn/750x1334/控糖生活.svg', time: '60' }),
  // This screen shows an update that the app has found. Without one, it has nothing to show.
  '/pages/update/upgrade-popup': () => undefined,
}
export default queries
