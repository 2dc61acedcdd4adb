import { type Callbacks, createBridge, type Empty, passOnRecord } from './bridge'

export interface DeepLink {
  linkData?: {
    param?: {
      link_type?: string
      id?: string | number
      productType?: string
      promotionId?: string | number
      groupActivityId?: string | number
    }
  }
}

const link = createBridge('Orvo-YouMengLink', 'LinkPlugin未定义')

/** Calls `success` with every deep link that is opened for as long as the app lives. */
export function addLinkEventListener({ success, fail }: Callbacks<DeepLink | Empty> = {}) {
  link.call('addLinkEventListener', {}, passOnRecord({ success, fail }))
}

/** The deep link that started the app, if one did. */
export function getNewLinkMessage({ success, fail }: Callbacks<DeepLink | Empty> = {}) {
  link.call('getNewLinkMessage', {}, passOnRecord({ success, fail }))
}
