import { reactive } from 'vue'

export const globalData = reactive({
  /** 0 until the system has answered. */
  statusBarHeight: 0,
  /** Ends with the update check at the start. If there is an update to offer, its prompt is open by then. */
  updateCheck: Promise.resolve<unknown>(undefined),
  /** The advert of this start is shown, or its time is over. */
  hasHadAdvert: false,
})
