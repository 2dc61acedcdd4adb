/*
 * Chooses the statistics event for what a user does with an article. The content type or the share
 * platform decides which entry of the shared event table is taken.
 */
import type { Article } from '@/api/community'
import { umaAppCommunityEvent } from '@/common/analytics/eventTables'

/** The statistics count texts and videos separately. */
export const articleEvent = (
  { contentType }: Pick<Article, 'contentType'>,
  what: 'focus' | 'praise' | 'collect' | 'comment',
) => umaAppCommunityEvent[`event_coummunity_${contentType === 'video' ? 'video_' : ''}topic_detail_${what}`]

/**
 * Not built like the names in `articleEvent`: the entry for videos has `publish_video` in it,
 * where the pattern there would give `video`.
 */
export const openingEvent = ({ contentType }: Pick<Article, 'contentType'>) =>
  contentType === 'video'
    ? umaAppCommunityEvent.event_coummunity_publish_video_topic_detail
    : umaAppCommunityEvent.event_coummunity_topic_detail

const shareEvents = {
  'SHARE_MEDIA.WEIXIN': umaAppCommunityEvent.event_coummunity_topic_detail_share_weixin,
  'SHARE_MEDIA.WEIXIN_CIRCLE': umaAppCommunityEvent.event_coummunity_topic_detail_share_weixin_circle,
  'SHARE_MEDIA.QUORVEL': umaAppCommunityEvent.event_coummunity_topic_detail_share_quorvel,
} as const

/**
 * The cast only satisfies the compiler. A platform that is not in the table gives undefined.
 */
export const shareEvent = (platform: string) => shareEvents[platform as keyof typeof shareEvents]
