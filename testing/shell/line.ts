/** How many times sooner than on a phone a request's time is up. */
const haste = 50

/** The phone's line. In a dead spot a request waits until the line is back or its time is up. */
export class Line {
  private back = Promise.resolve()
  restore = (): void => {}

  lose(): void {
    this.back = new Promise((resolve) => {
      this.restore = resolve
    })
  }

  /** Ends once a request can reach its server. Without a limit (ms) it may wait for ever. */
  async reach(limit = 0): Promise<void> {
    let timer: ReturnType<typeof setTimeout> | undefined
    const end = new Promise<never>((_, reject) => {
      if (limit) timer = setTimeout(reject, limit / haste, new Error('timeout'))
    })
    await Promise.race([this.back, end]).finally(() => clearTimeout(timer))
  }
}
