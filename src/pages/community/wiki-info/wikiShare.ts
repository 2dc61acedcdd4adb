/*
 * Prepares the share card of an article, with its picture and an invite id fetched side by side,
 * and records the share once it has succeeded.
 */
import { type WikiEntry, wikiEndpoints } from '@/api/wiki'
import { postNew } from '@/common/request'
import { cardPicture } from '@/components/common/share/cardPicture'
import type { ShareInfo } from '@/components/common/share/commonShareInfo'
import { getInviteLaunchID } from '@/mixin/ShareInviteFissionMixin'

/** An article as a card that opens it in the company's mini-program. */
export async function wikiShare(wikiId: number | string, { Title, CoverImage }: WikiEntry): Promise<ShareInfo> {
  // If either of the two fails, the whole call fails and there is no card.
  const [picture, inviteLaunchID] = await Promise.all([cardPicture(CoverImage), getInviteLaunchID('app_singlemessage')])
  return {
    type: 'mini',
    title: Title,
    picture,
    thumb: picture,
    miniProgramPath: `pages/wiki/wiki-info?wikiId=${wikiId}&inviteLaunchID=${inviteLaunchID}`,
    // A share that cannot be recorded is merely logged, as the sharing itself is already done.
    success: () => void postNew(wikiEndpoints.createShareRecord, undefined, { quiet: true }).catch(console.warn),
  }
}
