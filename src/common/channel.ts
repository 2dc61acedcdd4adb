import { getAppChannel } from '@/nativeplugins/youMengPushPlugin'

/** The push service may never answer, and screens wait for it. */
const patienceMs = 2_000

type ChannelPair = [failure: undefined, channel: string] | [failure: string, channel: undefined]

/** The store from which the app was installed, or why it cannot be told. Never rejects. */
export async function getChannel(): Promise<ChannelPair> {
  try {
    const channel = await new Promise<string>((success, fail) => {
      getAppChannel({ success, fail })
      setTimeout(fail, patienceMs, 'No answer')
    })
    return [undefined, channel]
  } catch (failure) {
    return [String(failure), undefined]
  }
}

/** Some features stay hidden in installations from Huawei's store. */
export async function getChannelIsHuawei(): Promise<boolean> {
  const [, channel = ''] = await getChannel()
  return /huawei|华为/i.test(channel)
}
