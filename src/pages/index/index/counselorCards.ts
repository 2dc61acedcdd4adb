/** A counselor's home tab, in one piece. */
export { default as counselorReport } from './CounselorReport.vue'
export { default as doctorDayEntry } from './DoctorDayEntry.vue'
export { default as indexBanner } from './IndexBanner.vue'
export { default as indexFunction } from './IndexFunction.vue'
export { default as indexList } from './IndexList.vue'
export { default as indexTip } from './IndexTip.vue'
