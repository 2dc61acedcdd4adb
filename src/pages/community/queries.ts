import type { BbsuserId } from '@/common/ids'
import { asGiven, id, number, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

/** Articles, questions and live rooms are also opened by pushes, whose ids are texts. */
const entryId = id<number | string>()

export const queries = {
  /** What the share sheet hands over: a text, and a picture on the phone. */
  '/pages/community/community-main/community-add': { content: optional(text()), picture: optional(text()) },
  '/pages/community/community-main/community-detail': {
    id: entryId,
    /** Stands in the title bar. */
    title: optional(text()),
  },
  '/pages/community/community-main/community-add-comment': {
    articleid: entryId,
    /** The comment that is answered, and the one below which its thread stands; 0 for a comment on the article. */
    commentid: optional(number()),
    rootcommentid: optional(number()),
    commentuser: optional(asGiven<BbsuserId>()),
    commentusername: optional(text()),
    commentusercontent: optional(text()),
  },
  '/pages/community/community-main/community-author-main': { userid: id<BbsuserId>() },
  '/pages/community/wiki-info/wiki-info': { wikiId: entryId },
  '/pages/community/live-info/live-info': { ID: entryId },
  '/pages/community/question/question-info/question-info': {
    id: entryId,
    /** The points for a good answer. */
    score: optional(number()),
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
