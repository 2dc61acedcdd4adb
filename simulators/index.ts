import { analytics } from './plugins/analytics'
import { bluetooth } from './plugins/bluetooth'
import { camera } from './plugins/camera'
import { oneKeyLogin } from './plugins/oneKeyLogin'
import { payment } from './plugins/payment'
import { permission } from './plugins/permission'
import { pump } from './plugins/pump'
import { push } from './plugins/push'
import { scale } from './plugins/scale'
import { weixin } from './plugins/weixin'
import { wifi } from './plugins/wifi'
import { calls } from './simulator'

/** Every simulated device and service. Set their next outcome so: `simulators.payment.next.outcome = 'cancelled'`. */
export const simulators = {
  push,
  weixin,
  oneKeyLogin,
  payment,
  permission,
  bluetooth,
  pump,
  scale,
  wifi,
  camera,
  analytics,
}

/**
 * Puts every simulated plug-in where the app looks for plug-ins, each in its usual state. Returns a function that
 * removes them.
 */
export function provideSimulators(): () => void {
  const removals = Object.values(simulators).map((simulator) => {
    simulator.reset()
    return simulator.provide()
  })
  calls.length = 0
  return () => removals.forEach((remove) => remove())
}
