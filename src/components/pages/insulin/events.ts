export {}

declare module '@/common/events' {
  interface AppEvents {
    /** A given dose of insulin was recorded; the answer of the server goes with it. */
    EVENT_SAVE_INSULIN: unknown
    EVENT_DELETE_INSULIN: NoPayload
    /** A patient's physique was recorded. */
    EVENT_SAVE_INSULIN_USERINFO: NoPayload
  }
}
