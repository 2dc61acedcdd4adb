import { perWorld } from '../world/collections'

/** Addresses of the videos for which a ticket was given, by their ids. The simulated uploader sends none. */
export const uploadedVideos = perWorld(() => new Map<string, string>())
