import { type Ref, shallowRef } from 'vue'
import * as loading from '@/common/loading'
import type { ShareInfo } from '@/components/common/share/commonShareInfo'
import { useAction } from '@/mixin/useAction'
import { getInviteLaunchID } from '@/mixin/ShareInviteFissionMixin'
import { useLoaded } from '@/mixin/useLoaded'
import type { ShownProduct } from './productKinds'
import type { Choice } from './useChoice'

/** What the share sheet of the page is opened with. The invite activity counts the page once `isPainted`. */
export function useProductShare(
  product: () => ShownProduct | undefined,
  choice: () => Choice,
  isPainted: Readonly<Ref<boolean>>,
) {
  const shared = shallowRef<ShareInfo>()
  let launched = Promise.resolve(0)
  // Whoever logs in meanwhile is counted, too.
  useLoaded(() => (launched = getInviteLaunchID('timeline')), { of: () => isPainted.value || undefined })

  const [share] = useAction(async (groupFoundId?: number) => {
    const shown = product()
    if (!shown) return
    shared.value = await loading.show('加载中', async () => {
      const { productShare } = await import('./shareProduct')
      return productShare({
        product: shown,
        price: choice().piece?.price,
        inviteLaunchID: await launched,
        groupFoundId,
      })
    })
  })
  return { shared, share }
}
