import { reactive } from 'vue'

/** What the application as a whole knows of its phone; 0 until the system has answered. */
export const globalData = reactive({ statusBarHeight: 0 })
