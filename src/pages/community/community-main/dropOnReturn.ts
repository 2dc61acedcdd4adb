import type { PagedRows } from '@/components/common/list/usePagedRows'
import { onShow } from '@/platform/page'

/** What the user has switched off on a screen above is gone from his list when he comes back; under his finger it stays. */
export function dropOnReturn<Row>(list: PagedRows<Row>, isOff: (row: Row) => boolean): void {
  onShow(() => {
    if (list.rows.some(isOff)) list.update((rows) => rows.filter((row) => !isOff(row)))
  })
}
