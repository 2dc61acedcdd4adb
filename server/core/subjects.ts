/** Files that could not take part, each with its reason; a test keeps this empty. */
export const brokenFiles = new Map<string, unknown>()

/** What the subjects' folders contribute of one kind. A file that does not load is reported and takes no other with it. */
export async function contributions<Part>(files: Record<string, () => Promise<Part>>): Promise<[string, Part][]> {
  const loaded = await Promise.all(
    Object.entries(files).map(async ([path, load]): Promise<[string, Part][]> => {
      try {
        return [[path, await load()]]
      } catch (error) {
        report(path, error)
        return []
      }
    }),
  )
  return loaded.flat()
}

/** Lets each part do its work; one that fails is reported, too. */
export function useEach<Part>(parts: readonly [string, Part][], use: (part: Part, path: string) => void) {
  for (const [path, part] of parts) {
    try {
      use(part, path)
    } catch (error) {
      report(path, error)
    }
  }
}

export const nameOf = (path: string): string => path.replace(/^(\.\.\/)+/, 'server/')

export function report(path: string, error: unknown, fault = 'is left out') {
  brokenFiles.set(path, error)
  console.error(`${nameOf(path)} ${fault}:`, error)
}
