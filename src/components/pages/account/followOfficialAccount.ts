import { envConfig } from '@/common/envConfig'
import { openPage } from '@/nativeplugins/youMengWeixinPlugin'

/** Opens the article in WeChat from which the user can follow the company's account. */
export function followOfficialAccount(): void {
  openPage({ path: `/pages/web/official-account-article/official-account-article?url=${envConfig.followArticleUrl}` })
}
