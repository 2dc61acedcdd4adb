import type { SampleQueries } from '../control/screenAnswers'

const queries: SampleQueries = {
  '/pages/body-physical/body-physical-list/body-physical-list': (user, { users }) =>
    user?.role === '1' ? { bbsid: users.sample('patient').id } : undefined,
}
export default queries
