/** Waits so many milliseconds. Without a time, it only lets the browser do what is already waiting. */
export const pause = (ms?: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, ms))
