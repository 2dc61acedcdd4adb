/*
 * Supplies sample parameters for the sport screens: a patient's id for the counselor's list, and
 * an existing exercise for the detail and the form.
 */
import { counselorSees } from '../control/counselorSees'
import type { SampleQueries } from '../control/screenAnswers'
import type { User } from '../world/users'
import { sportOf } from './data'

/**
 * Takes the first exercise of the latest day; other roles and patients without records get
 * undefined.
 */
function ownExercise(user: User | undefined) {
  const [day] = user?.role === '3' ? sportOf(user) : []
  const exercise = day?.sportProject[0]
  return exercise && { sportInfo: exercise, dateInfo: day.ymd, nid: day.nid }
}

const queries: SampleQueries = {
  '/pages/sport/sport-list/sport-list': counselorSees(({ id }) => ({ type: 'doctorManagePatient', BbsuserId: id })),
  '/pages/sport/sport-detail/sport-detail': ownExercise,
  '/pages/sport/sport-add/sport-add': ownExercise,
}
export default queries
