/**
 * Why a service of the phone gave nothing:
 * - `refused`: the user or the phone's settings do not allow it
 * - `missing`: this phone, browser or version of the app does not have it
 * - `timeout`: no answer in time
 * - `tooLong`: the chosen video is longer than allowed
 * - `failed`: anything else
 */
export type FailureReason = 'refused' | 'missing' | 'timeout' | 'tooLong' | 'failed'

/** A failure of one of the phone's services. Its message can be shown to the user. */
export class DeviceFailure extends Error {
  override readonly name = 'DeviceFailure'

  constructor(
    readonly reason: FailureReason,
    message: string,
    options?: ErrorOptions,
  ) {
    super(message, options)
  }
}

/** Turns an error of the browser's camera or microphone into a `DeviceFailure`. */
export function captureFailure(error: unknown, device: '摄像头' | '麦克风'): DeviceFailure {
  const name = error instanceof Error || error instanceof DOMException ? error.name : ''
  if (name === 'NotAllowedError' || name === 'SecurityError') {
    return new DeviceFailure('refused', `没有${device}权限，请在系统设置中允许使用${device}`, { cause: error })
  }
  if (name === 'NotFoundError' || name === 'OverconstrainedError') {
    return new DeviceFailure('missing', `没有找到可用的${device}`, { cause: error })
  }
  return new DeviceFailure('failed', `${device}无法使用，可能正被其他应用占用`, { cause: error })
}

/** The code of an error that a native plug-in gave, such as "OS-PLUG-CAMR-0006". */
export function pluginErrorCode(error: unknown): string {
  return typeof error === 'object' && error !== null && 'code' in error ? String(error.code) : ''
}
