import { appVersions } from '@/platform/runtime'

/** `appVersion` is the native shell's, `wgtVersion` that of the resources, which are updated without a new shell. */
export function getAPPAllVersion() {
  return appVersions()
}

export async function getAPPVersion(): Promise<string> {
  return (await appVersions()).wgtVersion
}

/** 1 when `a` is the newer version, -1 when `b` is, else 0. A missing piece counts as 0: 3.5 equals 3.5.0. */
export function compare(a?: string | null, b?: string | null): -1 | 0 | 1 {
  const left = pieces(a)
  const right = pieces(b)
  for (let i = 0; i < Math.max(left.length, right.length); i++) {
    const [mine = 0, other = 0] = [left[i], right[i]]
    if (mine > other) return 1
    if (mine < other) return -1
  }
  return 0
}

function pieces(version?: string | null): number[] {
  return (version ?? '0').split('.').map(Number)
}
