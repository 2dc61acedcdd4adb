/*
 * Reports a view to the shop when the counted product or the text of its chosen variant changes.
 * The watcher is not immediate: an id that appears once the page is painted sets off a report.
 */
import { type Ref, watch } from 'vue'
import { productDetailEndpoints } from '@/api/product'
import { choiceText } from '@/api/productRules'
import { postShop } from '@/common/request'
import type { ShownProduct } from './productKinds'
import type { Choice } from './useChoice'

/** The shop counts which variants people look at. A product without variants counts under an empty name. */
export function useVariantViews(
  product: () => ShownProduct | undefined,
  choice: Choice,
  isPainted: Readonly<Ref<boolean>>,
): void {
  const countedId = () => {
    const shown = isPainted.value ? product() : undefined
    // A flash sale counts only with a chosen variant, a group buy never; other kinds count even
    // while the choice is empty.
    const isCounted = shown && shown.ware.kind !== 'group' && (choice.chosen.length || shown.ware.kind !== 'rush')
    return isCounted ? shown.proId : undefined
  }
  watch([countedId, () => choiceText(choice.chosen)], ([pid, sellAttrName]) => {
    if (pid === undefined) return
    postShop(productDetailEndpoints.ProClickCount, { pid, sellAttrName }, { quiet: true }).catch(console.log)
  })
}
