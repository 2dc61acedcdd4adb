import type { LiveComment } from '@/api/liveFrames'

/** Comments have no id. */
const signOf = ({ UserId, CommentTime, Comment }: LiveComment): string => [UserId, CommentTime, Comment].join('\n')

const byTime = (one: LiveComment, other: LiveComment): number =>
  Number(one.CommentTime > other.CommentTime) - Number(one.CommentTime < other.CommentTime)

/** What was said while the line was cut. */
export function missedIn(all: readonly LiveComment[], heard: readonly LiveComment[]): readonly LiveComment[] {
  const known = new Set(heard.map(signOf))
  return all.filter((comment) => !known.has(signOf(comment)))
}

/** What was heard, with what was missed at its place in time. */
export function withMissed(heard: readonly LiveComment[], missed: readonly LiveComment[]): readonly LiveComment[] {
  if (!heard.length || !missed.length) return heard.length ? heard : missed
  return [...heard, ...missed].sort(byTime)
}
