/** Without a time, until the browser has done what waits already. */
export const pause = (ms?: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, ms))
