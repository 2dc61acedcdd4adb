type Id = string | number

/**
 * The server's options, and those of a stored entry that are no longer offered. Without these, saving the entry again
 * would lose them.
 */
export const withStored = <Option extends { id: Id }>(
  offered: readonly Option[],
  stored: readonly Option[],
): Option[] => [
  ...offered,
  ...stored.filter(({ id }) => id && !offered.some((option) => String(option.id) === String(id))),
]
