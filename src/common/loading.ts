import { hideLoading, showLoading } from '@/platform/dialogs'

/** The app has one indicator: a second text takes the place of the first, and every request that ends may hide it. */
export function show(message: string | { title?: string } = '加载中..'): void {
  console.debug(`loading:${typeof message === 'string' ? message : JSON.stringify(message)}`)
  showLoading(typeof message === 'string' ? message : (message.title ?? ''))
}

export const hide = hideLoading
