/*
 * Works out the query values of two workload pages from the same works that the endpoints sum up,
 * so the figures agree. Users who are not counselors get undefined.
 */
import type { SampleQueries } from '../control/screenAnswers'
import { timeText } from '../world/times'
import { categories, categoryIdOf, monthOf, sumOf, workOf } from './data'

const queries: SampleQueries = {
  '/pages/doctor/workload/workload-list/workload-list': (user) => {
    // The first category is number 1, so the sum covers the actions 11, 12 and 13.
    const [category] = categories
    if (user?.role !== '1' || !category) return undefined
    const works = workOf(user).filter((work) => categoryIdOf(work) === category.categoryid)
    return { item: { ...category, img: '', count_workload: sumOf(works) } }
  },
  '/pages/doctor/workload/workload-detail/workload-detail': (user, world) => {
    if (user?.role !== '1') return undefined
    const month = timeText(world.now()).slice(0, 7)
    return { type: 2, title: '本月新增工作量', count: sumOf(workOf(user).filter((work) => monthOf(work) === month)) }
  },
}
export default queries
