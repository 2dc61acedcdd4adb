/** Whether the user has asked the phone for less motion; what moves by itself then stands still. */
export const wantsLessMotion = (): boolean => matchMedia('(prefers-reduced-motion: reduce)').matches
