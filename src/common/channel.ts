import { getAppChannel } from '@/nativeplugins/youMengPushPlugin'

export type ChannelPair = [failure: undefined, channel: string] | [failure: string, channel: undefined]

/** The store from which the app was installed, or why it cannot be told. Never rejects. */
export async function getChannel(): Promise<ChannelPair> {
  try {
    return [undefined, await new Promise<string>((success, fail) => getAppChannel({ success, fail }))]
  } catch (failure) {
    return [String(failure), undefined]
  }
}

/** Some features stay hidden in installations from Huawei's store. */
export async function getChannelIsHuawei(): Promise<boolean> {
  const [, channel = ''] = await getChannel()
  return /huawei|华为/i.test(channel)
}
