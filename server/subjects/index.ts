import { chatHub } from '../hub/negotiate'
import type { LocalServers } from '../localServers'
import { account } from './account'
import { bpMeters } from './bpMeters'
import { consultant } from './consultant'
import { control } from './control'
import { errorReports } from './errorReports'
import { fileHost } from './fileHost'
import { geocoder } from './geocoder'
import { glucose } from './glucose'
import { glucoseCurve } from './glucoseCurve'
import { glucoseReport } from './glucoseReport'
import { glucoseStatistics } from './glucoseStatistics'
import { home } from './home'
import { homeActions } from './homeActions'
import { meters } from './meters'
import { patientGroups } from './patientGroups'
import { session } from './session'
import { shopGifts } from './shopGifts'
import { startup } from './startup'
import { updateCentre } from './updateCentre'

/** Everything that the local servers answer: a file and a line here for each subject. */
export const subjects: readonly ((servers: LocalServers) => void)[] = [
  session,
  startup,
  updateCentre,
  fileHost,
  geocoder,
  errorReports,
  chatHub,
  account,
  bpMeters,
  consultant,
  glucose,
  glucoseCurve,
  glucoseReport,
  glucoseStatistics,
  home,
  homeActions,
  meters,
  patientGroups,
  shopGifts,
  control,
]
