import { perWorld } from '../world/collections'

/**
 * Addresses of the videos for which a ticket was given, by their ids. The simulated upload sends no film, so a sample
 * stands for it.
 */
export const uploadedVideos = perWorld(() => new Map<string, string>())
