/** Files that could not be used, each with the reason. A test checks that there are none. */
export const brokenFiles = new Map<string, unknown>()

/**
 * Loads one kind of file from all subjects' folders. If a file does not load, that is reported, and the others are used all
 * the same.
 */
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

/** Uses each part. If one fails, that is reported, and the others go on. */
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
