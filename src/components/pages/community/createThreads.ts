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

/** What the server needs to find a thread. */
interface Place {
  articleId: number | string
  commentId: number
  page: number
  /**
   * When the first page was asked for. All later pages send the same time, so that the server cuts them from the same
   * state of the list.
   */
  loadtime: string
}

export type Shown<Told extends Thread> = Told & {
  place: Place
  /** All replies are shown, since the user has asked for them or has written one. A reload keeps them. */
  isOpen: boolean
}

interface Kind<Told extends Thread> {
  ask(page: Omit<Place, 'commentId'>, options?: { quiet: boolean }): Promise<Told[]>
  askReplies(place: Place): Promise<Told['commentReply']>
  turnPraise(place: Place): Promise<unknown>
  /** A praise shows before the server's answer. */
  praisesAtOnce?: boolean
  /** The server decides how many threads a page has, so only an empty page means the end of the list. */
  endsEmpty?: boolean
  /** false: the first page is loaded when the screen says so. */
  auto?: boolean
}

/** Comments below articles, or answers below questions: their lists, their praises and their replies. */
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

  /** Shows all replies in place of the first few. */
  async function showAllReplies(thread: Shown<Told>): Promise<void> {
    const commentReply = await kind.askReplies(thread.place)
    Object.assign(thread, { commentReply, commentReplyTotal: 0, isOpen: true })
  }

  /** Shows a reply that was just written below its thread. */
  async function hearReply(threads: PagedRows<Shown<Told>>, threadId: number): Promise<void> {
    const thread = threads.rows.find(({ comment }) => comment.commentId === threadId)
    if (thread) thread.isOpen = true
    if (!thread || threads.status === 'loading') threads.reload() // a list that is on its way may lack the reply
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
