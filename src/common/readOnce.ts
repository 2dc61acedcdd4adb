/**
 * Gives the same answer at every call, once there is one. For what the server had before a form wrote in it: after a lost
 * answer it may hold what the user has taken back since, which then counts as untouched.
 */
export function readOnce<Answer>(load: () => Promise<Answer>): () => Promise<Answer> {
  let read: { answer: Answer } | undefined
  return async () => {
    read ??= { answer: await load() }
    return read.answer
  }
}
