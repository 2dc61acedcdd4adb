import type { SampleQueries } from '../control/screenAnswers'
import type { User } from '../world/users'
import { newestFirst, readingsOf } from './data'

const queries: SampleQueries = {
  '/pages/glucose/glucose-alter/glucose-alter': (user: User | undefined) => {
    const [latest] = user?.role === '3' ? [...readingsOf(user)].sort(newestFirst) : []
    return latest && { xtbh: latest.xtbh }
  },
}
export default queries
