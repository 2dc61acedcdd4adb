import { type Callbacks, createBridge, logged, passOn } from './bridge'

interface LinkOptions extends Callbacks<string> {
  wifiName: string
  passWord: string
  /** Seconds. */
  timeOut?: number
}

/** What joins a networked glucose meter to a Wi-Fi network; each kind of meter has a plug-in of its own. */
export interface MeterLink {
  /** The name of the network on which the phone is. */
  getWifiName(callbacks?: Callbacks<string>): void
  /** "timeOut" is the failure after the time that was given. */
  startLink(options: LinkOptions): void
  stopLink(callbacks?: Callbacks<string>): void
}

export function createMeterLink(pluginName: string, missingLine: string): MeterLink {
  const plugin = createBridge(pluginName, missingLine)
  /** For the methods whose result is the message of the answer. Only the first answer counts. */
  const passOnMessage = ({ success, fail }: Callbacks<string>) => {
    let isAnswered = false
    return ({ code, msg = '' }: { code: string; msg?: string }) => {
      if (isAnswered) return
      isAnswered = true
      if (code === 'success') success?.(msg)
      else fail?.(msg)
    }
  }
  return {
    getWifiName: ({ success, fail } = {}) => plugin.call('getWifiName', {}, passOn({ success, fail })),
    startLink: ({ wifiName, passWord, timeOut = 60, success, fail }) =>
      plugin.call(
        'startLink',
        { wifiName, passWord, timeOut },
        passOnMessage({ success, fail: logged('配网失败', fail) }),
      ),
    stopLink: ({ success, fail } = {}) =>
      plugin.call('stopLink', {}, passOnMessage({ success, fail: logged('停止配网失败', fail) })),
  }
}
