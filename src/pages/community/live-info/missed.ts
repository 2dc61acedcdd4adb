import type { LiveComment } from '@/api/liveFrames'
import { formatDate } from '@/common/dateFormat'

/** The line and the list of comments may write the same time differently. */
const timeOf = ({ CommentTime }: LiveComment): string => formatDate(CommentTime, 'yyyy-MM-dd hh:mm:ss')

/** Comments have no id. */
const signOf = (comment: LiveComment): string => [comment.UserId, timeOf(comment), comment.Comment].join('\n')

const byTime = (one: LiveComment, other: LiveComment): number =>
  Number(timeOf(one) > timeOf(other)) - Number(timeOf(one) < timeOf(other))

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
