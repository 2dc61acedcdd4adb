import { type Callbacks, createBridge, logged, passOnOutcome } from './bridge'

interface LiveOptions extends Callbacks {
  PushUrl: string
  LiveRoomName: string
  LiveRoomID: string
  UserId: string
  ScreenOrientation: string
}

const live = createBridge('Orvo-QnLive', 'QnLivePlugin未定义')

/** Opens the native view that broadcasts the camera and the microphone to the live room. */
export function startLive({
  PushUrl,
  LiveRoomName,
  LiveRoomID,
  UserId,
  ScreenOrientation,
  success,
  fail,
}: LiveOptions) {
  live.call(
    'startLive',
    { PushUrl, LiveRoomName, LiveRoomID, UserId, ScreenOrientation },
    passOnOutcome({
      success,
      fail: logged('', fail),
    }),
  )
}
