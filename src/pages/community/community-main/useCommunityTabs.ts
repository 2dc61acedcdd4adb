import { computed, ref } from 'vue'
import { getChannelIsHuawei } from '@/common/channel'
import { onEvent } from '@/common/events'

const [first, ...others] = ['知识', '直播', '发现', '问答'] as const

/**
 * Which pages the community tab has and which one is shown. Installations from Huawei's store have only the first.
 * Until the store is known, a page that another screen has asked for is remembered.
 */
export function useCommunityTabs() {
  const isHuawei = ref(true)
  const wanted = ref(0)
  const titles = computed(() => [first, ...(isHuawei.value ? [] : others)])
  const current = computed({
    get: () => (titles.value[wanted.value] === undefined ? 0 : wanted.value),
    set: (index) => {
      wanted.value = index
    },
  })

  onEvent('community-main-swiper-change', ({ tabIndex }) => {
    wanted.value = Number(tabIndex) || 0
  })
  void getChannelIsHuawei().then((answer) => {
    isHuawei.value = answer
  })
  return { isHuawei, titles, current }
}
