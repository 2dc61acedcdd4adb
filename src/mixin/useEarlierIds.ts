/**
 * What stood there before a form for a new record opened. Only what is not among it can be what the form has sent. In setup:
 *
 *     const earlier = useEarlierIds(() => loadIds())
 *     await earlier.know() // before anything is sent
 *     const known = await earlier.ids()
 */
export function useEarlierIds<Id>(load: () => Promise<readonly Id[]>) {
  const ask = () => load().catch(() => undefined)
  let ids = ask()
  let hasSent = false

  return {
    /** An answer that came after the record was sent would count it among the earlier ones. */
    async know(): Promise<void> {
      if (!(await ids) && !hasSent) await (ids = ask())
      hasSent = true
    },
    /** undefined: nobody knows, and then a record had better stand there twice than not at all. */
    ids: () => ids,
  }
}
