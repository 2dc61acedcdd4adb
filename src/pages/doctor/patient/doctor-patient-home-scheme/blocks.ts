/** What a report tells every patient is kept as blocks of text, apart from their looks. A plain text is a paragraph. */
export type Block =
  | string
  | { bold: string }
  | { boxed: string }
  | { points: readonly string[] }
  /** The first row is the head; a line break stands within a cell. */
  | { table: readonly (readonly string[])[] }
  | { sources: readonly string[] }

export interface Section {
  heading: string
  blocks: readonly Block[]
}
