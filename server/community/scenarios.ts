import type { LocalServers } from '../core/localServers'
import { communityOf } from './data'

/** So many articles that nobody reads them all. */
export function crowdedCommunity({ world }: LocalServers) {
  const { articles } = communityOf(world)
  const samples = [...articles]
  for (let round = 1; round <= 60; round++)
    articles.push(...samples.map((article) => ({ ...article, id: article.id + round * 10_000 })))
}
