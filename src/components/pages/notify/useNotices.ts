import { type NotificationClass, notify } from '@/api/notify'
import { post } from '@/common/request'
import { usePagedRows } from '@/components/common/list/usePagedRows'

/** The notices of one class, the latest first. */
export const useNotices = (classId: NotificationClass) =>
  usePagedRows(({ num, size }) => post(notify.SysMessageList, { classId, pageIndex: num, pageSize: size }), {
    key: 'ID',
    size: 10,
  })
