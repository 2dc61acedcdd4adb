/*
 * Replaces whatever splash adverts the world has with a single one, whose script opens the shop's
 * main page.
 */
import type { LocalServers } from '../core/localServers'
import { pictureAddress } from '../core/pictures'
import { splashAdvertsOf } from './data'

export function splashAdvert({ world }: LocalServers) {
  const script = JSON.stringify({ kind: 'openPage', route: 'pages/shop/shop-main/shop-main' })
  splashAdvertsOf(world).splice(0, Infinity, { img: pictureAddress('每天测一测', 750, 1624), time: 3, script })
}
