type Id = string | number

/** What the server offers, and what a stored entry is of: without that its next saving would lose what is offered no more. */
export const withStored = <Option extends { id: Id }>(
  offered: readonly Option[],
  stored: readonly Option[],
): Option[] => [
  ...offered,
  ...stored.filter(({ id }) => id && !offered.some((option) => String(option.id) === String(id))),
]
