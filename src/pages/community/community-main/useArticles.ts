import type { ArticleSummary } from '@/api/community'
import { type Page, type PagedRows, usePagedRows } from '@/components/common/list/usePagedRows'
import { askForArticles } from './articleStates'

/** The rows of a list of articles. Only an empty page ends it: others may be short where faulty rows were left out. */
export function useArticles(
  ask: (page: number) => Promise<ArticleSummary[]>,
  { size = 8, auto = true }: Partial<Pick<Page, 'size'>> & { auto?: boolean } = {},
): PagedRows<ArticleSummary> {
  return usePagedRows(
    async ({ num }) => {
      const rows = await askForArticles(() => ask(num))
      return { rows, more: rows.length > 0 }
    },
    { key: 'articleId', size, auto },
  )
}
