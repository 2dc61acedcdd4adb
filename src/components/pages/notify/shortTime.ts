import { formatDate, getTimeStamp } from '@/common/dateFormat'

/** "03-05 08:07", or empty if `time` is not a time. */
export const shortTime = (time?: string): string => (time && getTimeStamp(time) ? formatDate(time, 'MM-dd hh:mm') : '')
