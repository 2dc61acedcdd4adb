/*
 * Serves knowledge articles without a sign-in: the classes, a paged list of one class, and a
 * single article. List and article read the same entries, but the list puts the summary under
 * Content, where the article has its full text.
 */
import { wikiEndpoints } from '@/api/wiki'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { refusalCode, refuse } from '../core/refuse'
import { wikiClasses, wikiEntriesOf } from './data'

/** Knowledge articles, which anybody may read. */
export default function wiki({ website, newApi, world }: LocalServers) {
  website.anyone.onGet(wikiEndpoints.GetNewsClass, () => [...wikiClasses])
  website.anyone.onGet(wikiEndpoints.GetNewsListByClass, ({ classId, pageIndex, pageSize }) => {
    // Both sides become text, so a class id of 3 matches '3' from a query.
    const ofClass = wikiEntriesOf(world).filter((entry) => String(entry.classId) === String(classId))
    return pageOf(ofClass, pageIndex, pageSize).map(({ ID, Title, summary, CoverImage, isTop }) => ({
      ID,
      Title,
      Content: summary,
      CoverImage,
      IsTop: isTop,
    }))
  })
  website.anyone.onGet(wikiEndpoints.GetNewsInfo, ({ id }) => {
    const found = wikiEntriesOf(world).find(({ ID }) => String(ID) === id) ?? refuse(refusalCode.refused, '文章不存在')
    const { Title, Source, Content, PublishTime, CoverImage } = found
    return { Current: { Title, Source, Content, PublishTime, CoverImage } }
  })
  // Browsing and sharing are accepted, but nothing is stored.
  newApi.anyone.on(wikiEndpoints.createBrowseRecord, () => {})
  newApi.anyone.on(wikiEndpoints.createShareRecord, () => {})
}
