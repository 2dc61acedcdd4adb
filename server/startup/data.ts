/*
 * Keeps one list of splash adverts per world, empty at first.
 */
import type { SplashAdvert } from '@/common/startupEndpoints'
import { perWorld } from '../world/collections'

export const splashAdvertsOf = perWorld((): SplashAdvert[] => [])
