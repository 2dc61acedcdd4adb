/**
 * Data that belongs to somebody. An owner's part is built when it is first asked for and then kept,
 * so that what one screen saves the next one reads.
 */
export function perOwner<Owner extends { id: number }, Data>(build: (owner: Owner) => Data): (owner: Owner) => Data {
  const kept = new Map<number, Data>()
  return (owner) => {
    const data = kept.get(owner.id) ?? build(owner)
    kept.set(owner.id, data)
    return data
  }
}

/** Data that everybody shares, built when it is first asked for. */
export function shared<Data>(build: () => Data): () => Data {
  let kept: { data: Data } | undefined
  return () => (kept ??= { data: build() }).data
}
