import type { LiveComment } from '@/api/liveFrames'

/** Comments have no id. */
const signOf = ({ UserId, CommentTime, Comment }: LiveComment): string => [UserId, CommentTime, Comment].join('\n')

const byTime = (one: LiveComment, other: LiveComment): number =>
  Number(one.CommentTime > other.CommentTime) - Number(one.CommentTime < other.CommentTime)

/** What was heard, together with what was said while the line was cut, at its place in time. */
export function withMissed(heard: readonly LiveComment[], all: readonly LiveComment[]): readonly LiveComment[] {
  if (!heard.length) return all
  const known = new Set(heard.map(signOf))
  const missed = all.filter((comment) => !known.has(signOf(comment)))
  if (!missed.length) return heard
  return [...heard, ...missed].sort(byTime)
}
