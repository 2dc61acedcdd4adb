import type { BbsuserId } from '@/common/ids'
import { asGiven, id, number, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

/** Push messages also open articles, questions and live rooms, and their ids are texts. */
const entryId = id<number | string>()

export const queries = {
  /** A text, and the path of a picture on the phone, which the share sheet hands over. */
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
