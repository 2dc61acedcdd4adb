/** What stands below a patient's latest reading, in one piece: it comes onto the screen at once. */
export { default as indexBanner } from './indexBanner.vue'
export { default as indexFunction } from './indexFunction.vue'
export { default as indexList } from './indexList.vue'
export { default as indexPatientMessage } from './indexPatientMessage.vue'
export { default as indexPatientScheme } from './indexPatientScheme.vue'
export { default as indexTip } from './indexTip.vue'
