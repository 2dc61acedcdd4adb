/** A counselor's home tab, in one piece. */
export { default as counselorReport } from './CounselorReport.vue'
export { default as doctorDayEntry } from './DoctorDayEntry.vue'
export { default as indexBanner } from './indexBanner.vue'
export { default as indexFunction } from './indexFunction.vue'
export { default as indexList } from './indexList.vue'
export { default as indexTip } from './indexTip.vue'
