import { pageOrigin } from '@/platform/webPages'
import { envConfig } from './envConfig'

/**
 * Whether a page comes from the company's servers or with the app. No other page is trusted, whoever has sent its
 * address: anybody can write a link that opens the app on a page of their own.
 */
export const isOwnPage = (url: string): boolean => ownOrigins.has(pageOrigin(url))

/** Some settings are no addresses. They read as files of the app, whose pages are its own, too. */
const { followArticleUrl: _ofWeixin, bmiArticleUrl: _ofEncyclopaedia, ...own } = envConfig
const ownOrigins = new Set(Object.values(own).map(pageOrigin))
