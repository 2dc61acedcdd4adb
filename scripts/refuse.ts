/** The command ends with what has to be done first, and nothing around it. */
export function refuse(reason: string): never {
  console.error(reason)
  process.exit(1)
}
