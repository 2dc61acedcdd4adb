import { getCurrentServerDay } from '@/common/dateFormat'
import type { BbsuserId } from '@/common/ids'
import { type PagedRows, usePagedRows } from '@/components/common/list/usePagedRows'
import { createSwitches } from './switches'

/** A comment on an article or an answer to a question, with the first replies to it. */
export interface Thread {
  comment: {
    commentId: number
    commentUser?: BbsuserId
    commentUserName: string
    commentUserHeadimg: string
    contentTime: string
    content: string
    isPraise: boolean
    praiseNumber: number
  }
  commentReply: unknown[]
  commentReplyTotal: number
}

/** Where the server has a thread. */
interface Place {
  articleId: number | string
  commentId: number
  page: number
  /** All pages of one run carry the same, so that they are cut from the same state of the list. */
  loadtime: string
}

export type Shown<Told extends Thread> = Told & {
  place: Place
  /** The user has asked for all replies, or written one himself, which stands last: they are there after a reload, too. */
  isOpen: boolean
}

interface Kind<Told extends Thread> {
  ask(page: Omit<Place, 'commentId'>, options?: { quiet: boolean }): Promise<Told[]>
  askReplies(place: Place): Promise<Told['commentReply']>
  turnPraise(place: Place): Promise<unknown>
  /** A praise shows before the server's answer. */
  praisesAtOnce?: boolean
  /** How many threads make a page is the server's affair: only an empty one tells that nothing follows. */
  endsEmpty?: boolean
  /** false: the first page is loaded when the screen says so. */
  auto?: boolean
}

/** What is said below articles, or below questions: the lists of it, the praises, and the replies. */
export function createThreads<Told extends Thread>(kind: Kind<Told>) {
  const praiseIn = ({ comment }: Thread) => ({ isOn: comment.isPraise, count: comment.praiseNumber })

  const praises = createSwitches<Place>({
    idOf: ({ commentId }) => commentId,
    turn: kind.turnPraise,
    async look({ commentId, ...page }) {
      const thread = (await kind.ask(page, { quiet: true })).find(({ comment }) => comment.commentId === commentId)
      return thread && praiseIn(thread)
    },
    atOnce: kind.praisesAtOnce,
  })

  /** In place of the first few. */
  async function showAllReplies(thread: Shown<Told>): Promise<void> {
    const commentReply = await kind.askReplies(thread.place)
    Object.assign(thread, { commentReply, commentReplyTotal: 0, isOpen: true })
  }

  /** A reply stands below its thread at once, however far down the list that is. */
  async function hearReply(threads: PagedRows<Shown<Told>>, threadId: number): Promise<void> {
    const thread = threads.rows.find(({ comment }) => comment.commentId === threadId)
    if (thread) thread.isOpen = true
    if (!thread || threads.status === 'loading') threads.reload() // the answer under way may not know of it
    if (thread) await showAllReplies(thread).catch(threads.reload)
  }

  function useThreads(articleId: Place['articleId']): PagedRows<Shown<Told>> {
    let loadtime = ''

    async function showAgain(told: Told, page: number): Promise<Shown<Told>> {
      const { commentId } = told.comment
      const isOpen = threads.rows.some((shown) => shown.isOpen && shown.comment.commentId === commentId)
      const thread = { ...told, place: { articleId, commentId, page, loadtime }, isOpen }
      if (isOpen && told.commentReplyTotal > told.commentReply.length) await showAllReplies(thread).catch(console.warn)
      return thread
    }

    const threads = usePagedRows<Shown<Told>>(
      async ({ num: page }) => {
        if (page === 1) loadtime = getCurrentServerDay('yyyy-MM-dd hh:mm:ss')
        const hear = praises.listen()
        const told = await kind.ask({ articleId, page, loadtime })
        const rows = await Promise.all(told.map((thread) => showAgain(thread, page)))
        for (const thread of rows) hear(thread.place, praiseIn(thread))
        return kind.endsEmpty ? { rows, more: rows.length > 0 } : rows
      },
      { key: ({ comment }) => comment.commentId, auto: kind.auto },
    )
    return threads
  }

  return { useThreads, praises, showAllReplies, hearReply }
}

export type Threads<Told extends Thread> = ReturnType<typeof createThreads<Told>>
