import { ref, shallowRef, watch } from 'vue'
import { type TaskCompletion, taskEndpoints, type TaskGroup } from '@/api/task'
import { getChannelIsHuawei } from '@/common/channel'
import { events, onEvent } from '@/common/events'
import { getNew, post, postShop } from '@/common/request'
import { getAPPVersion } from '@/common/version'
import { areaBanners } from '@/components/pages/sign/areaBanners'
import { useSignIn } from '@/components/pages/sign/useSignIn'
import { useLoaded } from '@/mixin/useLoaded'
import { currentScreen, onShow, useScreen } from '@/platform/page'

/** Tasks that installations from Huawei's store do not have. */
const notOnHuawei = [10, 11]

/** What the task centre knows of its user. Whatever other screens may have changed is loaded again on return. */
export function useTaskCentre() {
  const screen = useScreen()
  /** The sign-in just made. */
  const signed = ref<{ points: number | undefined }>()
  const { day, status, isSigned, signIn } = useSignIn((points) => {
    signed.value = { points: points ?? todayPoints.data }
  })

  const todayPoints = useLoaded(() => post(taskEndpoints.GetTodayUserSignedIntegral), { of: () => day.value })
  const week = useLoaded(() => post(taskEndpoints.getWeekSignRecord), { of: () => day.value })
  const score = useLoaded(() => post(taskEndpoints.getUserScore), { renewed: true })
  const products = useLoaded(() => postShop(taskEndpoints.getRecIntegralProList))
  const banners = useLoaded(() => areaBanners('taskcentre'))
  const askedChannel = getChannelIsHuawei()
  const groups = useLoaded(
    async () => {
      const answer = await getNew(taskEndpoints.tasklist, { version: await getAPPVersion() })
      const isHuawei = await askedChannel
      return (isHuawei ? answer.map(withoutHiddenTasks) : answer).filter(({ tasks }) => tasks.length)
    },
    { renewed: true },
  )

  /** Completed tasks of which the user is told. The message waits for its turn among the dialogs. */
  const completions = shallowRef<readonly TaskCompletion[]>([])
  async function remind(): Promise<void> {
    const done = await getNew(taskEndpoints.getTaskCompleteRemind, undefined, { quiet: true }).catch(() => [])
    if (!done.length) return
    void score.reload() // what they have brought is in it now
    events.emit('refreshMyPage', {}) // it shows the 禾点, too
    const endTurn = await screen.takeTurn()
    completions.value = done
    const stop = watch(completions, () => {
      stop()
      endTurn()
    })
  }

  function reload(): void {
    void groups.reload()
    void score.reload()
    void remind()
  }

  onShow(() => void remind())
  if (currentScreen().mounted) void remind() // for a guest who had to log in, the screen was shown before
  onEvent('updateTask', reload)
  watch(day, reload) // daily tasks begin anew
  // Signed here or on another phone.
  watch(isSigned, (is, was) => {
    if (!is || was !== false) return
    void score.reload()
    void week.reload()
  })

  return {
    signed,
    status,
    isSigned,
    signIn,
    todayPoints,
    week,
    score,
    products,
    banners,
    groups,
    completions,
  }
}

const withoutHiddenTasks = (group: TaskGroup): TaskGroup => ({
  ...group,
  tasks: group.tasks.filter(({ taskId }) => !notOnHuawei.includes(taskId)),
})
