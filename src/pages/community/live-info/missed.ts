import type { LiveComment } from '@/api/liveFrames'
import { formatDate } from '@/common/dateFormat'

/** A comment's time may be written differently by the live line and by the list of earlier comments. */
const timeOf = ({ CommentTime }: LiveComment): string => formatDate(CommentTime, 'yyyy-MM-dd hh:mm:ss')

/** Stands in for an id, which comments do not have. */
const signOf = (comment: LiveComment): string => [comment.UserId, timeOf(comment), comment.Comment].join('\n')

const byTime = (one: LiveComment, other: LiveComment): number =>
  Number(timeOf(one) > timeOf(other)) - Number(timeOf(one) < timeOf(other))

/** The comments that did not arrive while the line was cut. */
export function missedIn(all: readonly LiveComment[], heard: readonly LiveComment[]): readonly LiveComment[] {
  const known = new Set(heard.map(signOf))
  return all.filter((comment) => !known.has(signOf(comment)))
}

/** What was heard, with what was missed at its place in time. */
export function withMissed(heard: readonly LiveComment[], missed: readonly LiveComment[]): readonly LiveComment[] {
  if (!heard.length || !missed.length) return heard.length ? heard : missed
  return [...heard, ...missed].sort(byTime)
}
