/** What stands below a patient's latest reading, in one piece: it comes onto the screen at once. */
export { default as indexBanner } from './IndexBanner.vue'
export { default as indexFunction } from './IndexFunction.vue'
export { default as indexList } from './IndexList.vue'
export { default as indexPatientMessage } from './IndexPatientMessage.vue'
export { default as indexPatientScheme } from './IndexPatientScheme.vue'
export { default as indexTip } from './IndexTip.vue'
