import { type Article, type ArticleId, type ArticleSummary, type AuthorInfo, communityEndpoints } from '@/api/community'
import { type BbsuserId, numeric } from '@/common/ids'
import { getNew, postNew } from '@/common/request'
import { createSwitches } from '@/components/pages/community/switches'

/** These questions show no failure of their own: the user is told only once that a tap has failed. */
const quiet = { quiet: true }

interface OfArticle {
  articleId: ArticleId
}

const read = (id: ArticleId): Promise<Article> => getNew(communityEndpoints.ArticleDetail, { id }, quiet)

export const articlePraises = createSwitches<OfArticle>({
  idOf: ({ articleId }) => articleId,
  turn: ({ articleId }) => postNew(communityEndpoints.SetPraiseState, { articleId }),
  look: async ({ articleId }) => praiseIn(await read(articleId)),
})

export const articleCollections = createSwitches<OfArticle>({
  idOf: ({ articleId }) => articleId,
  turn: ({ articleId }) => postNew(communityEndpoints.SetArticleCollectionState, { articleId }),
  look: async ({ articleId }) => collectionIn(await read(articleId)),
})

/** Whom the user follows, by community id. */
export const authorFollows = createSwitches<BbsuserId>({
  idOf: (author) => author,
  turn: (author) => postNew(communityEndpoints.SetAuthorFollowState, { authorid: numeric(author) }),
  async look(author) {
    const { isFollow, countFan } = await getNew(communityEndpoints.GetAuthorInfo, { authorid: author }, quiet)
    return { isOn: isFollow, count: countFan }
  },
})

const praiseIn = ({ isPraise, praiseNumber }: Pick<Article, 'isPraise' | 'praiseNumber'>) => ({
  isOn: isPraise,
  count: praiseNumber,
})
const collectionIn = ({ isCollection }: Article) => ({ isOn: isCollection })

/** Asks for a list of articles. All screens then show the praises that the answer tells. */
export async function askForArticles(question: () => Promise<ArticleSummary[]>): Promise<ArticleSummary[]> {
  const hear = articlePraises.listen()
  const articles = await question()
  for (const article of articles) hear(article, praiseIn(article))
  return articles
}

/** Asks for one article. All screens then show its praise and collection, and whether the user follows the author. */
export async function askForArticle(id: ArticleId): Promise<Article> {
  const [praise, collection, follow] = [articlePraises.listen(), articleCollections.listen(), authorFollows.listen()]
  const article = await getNew(communityEndpoints.ArticleDetail, { id })
  article.articleId ||= id
  praise(article, praiseIn(article))
  collection(article, collectionIn(article))
  follow(article.authorId, { isOn: article.isFollowAuthor })
  return article
}

export async function askForAuthor(authorid: BbsuserId): Promise<AuthorInfo> {
  const hear = authorFollows.listen()
  const author = await getNew(communityEndpoints.GetAuthorInfo, { authorid })
  hear(authorid, { isOn: author.isFollow, count: author.countFan })
  return author
}
