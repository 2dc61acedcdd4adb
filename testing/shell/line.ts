/** Requests run out of time so many times sooner than on a phone. */
const haste = 50

/** The phone's connection. After `lose`, requests wait until `restore` or until their time is up. */
export class Line {
  private back = Promise.resolve()
  restore = (): void => {}

  lose(): void {
    this.back = new Promise((resolve) => {
      this.restore = resolve
    })
  }

  /** Resolves once a request can reach its server. It rejects after `limit` (ms); 0 means no limit. */
  async reach(limit = 0): Promise<void> {
    let timer: ReturnType<typeof setTimeout> | undefined
    const end = new Promise<never>((_, reject) => {
      if (limit) timer = setTimeout(reject, limit / haste, new Error('timeout'))
    })
    await Promise.race([this.back, end]).finally(() => clearTimeout(timer))
  }
}
