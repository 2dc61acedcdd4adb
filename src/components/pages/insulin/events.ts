export {}

declare module '@/common/events' {
  interface AppEvents {
    /** A given dose of insulin was recorded. */
    EVENT_SAVE_INSULIN: unknown
    EVENT_DELETE_INSULIN: NoPayload
    /** A patient's height, weight or the like was recorded. */
    EVENT_SAVE_INSULIN_USERINFO: NoPayload
  }
}
