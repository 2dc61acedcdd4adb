/** Ends the command with nothing but the reason, which says what has to be done first. */
export function refuse(reason: string): never {
  console.error(reason)
  process.exit(1)
}
