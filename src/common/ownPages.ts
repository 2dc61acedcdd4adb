import { pageOrigin } from '@/platform/webPages'
import { envConfig } from './envConfig'

/**
 * Whether a page comes from the company's servers or with the app. All others are strangers, whoever has sent their address:
 * anybody can write a link that opens the app on a page of his.
 */
export const isOwnPage = (url: string): boolean => ownOrigins.has(pageOrigin(url))

/** What is no address among the settings stands for a file of the app, whose pages are its own, too. */
const { followArticleUrl: _ofWeixin, bmiArticleUrl: _ofEncyclopaedia, ...own } = envConfig
const ownOrigins = new Set(Object.values(own).map(pageOrigin))
