/** Gives a browser the devices and services that a phone has. Only development builds load this file. */
import { watch } from 'vue'
import { events } from '@/common/events'
import { keepConnected } from '@/common/keepConnected'
import { isLogin } from '@/common/storage'
import { getToken } from '@/common/token'
import type { PushMessage } from '@/nativeplugins/youMengPushPlugin'
import { openSocket } from '@/platform/socket'
import { provideSimulators, simulators } from './index'
import { openLink, sendPush, startedBy } from './plugins/push'
import { calls, stage } from './simulator'

const choicesKey = 'simulated-choices'
const launchKey = 'simulated-launch'

provideSimulators()
keepChoices()

stage.isRealTime = true
stage.ask = async (question) => (await import('./panel/askPerson')).askPerson(question)
stage.openSettings = (simulator) => void openPanel(simulator.title)

Object.assign(startedBy, JSON.parse(sessionStorage.getItem(launchKey) ?? '{}'))
sessionStorage.removeItem(launchKey)

/** For the console and for browser tests. */
Object.assign(globalThis, { simulators: { ...simulators, calls, sendPush, openLink } })

document.body.append(cornerButton())
followPushService()

function cornerButton() {
  const button = document.createElement('button')
  button.type = 'button'
  button.id = 'simulators'
  button.textContent = '模拟设备'
  button.style.cssText = `
    position: fixed; left: 0; top: 60%; z-index: 4000; width: 24px; padding: 10px 0; border: 1px solid #d5dadc; border-left: 0;
    border-radius: 0 8px 8px 0; background: #f3f5f5; color: #55636a; font: 12px/1.3 system-ui, sans-serif; writing-mode: vertical-rl;
    letter-spacing: 1px; cursor: pointer;`
  button.onclick = () => openPanel()
  return button
}

async function openPanel(section?: string) {
  const { showPanel } = await import('./panel/showPanel')
  showPanel({ section, startApp })
}

/** Starts the app anew, from the home tab, as a tapped notification or an opened link would. */
function startApp(by: typeof startedBy) {
  sessionStorage.setItem(launchKey, JSON.stringify(by))
  history.replaceState(null, '', location.pathname)
  location.reload()
}

/** Delivers the push messages of the local servers to the logged-in user. */
function followPushService() {
  const connection = keepConnected({
    open: (signal, lost) =>
      new Promise((resolve, reject) => {
        if (!isLogin()) return reject('nobody is logged in')
        const socket = openSocket(`/local/push?access_token=${getToken()}`)
        socket.onMessage((message) => sendPush(JSON.parse(message) as PushMessage, 'receive'))
        socket.onClose(lost)
        socket.onOpen(() => resolve(socket))
        signal.addEventListener('abort', socket.close)
      }),
  })
  const start = () => {
    connection.close()
    if (isLogin()) connection.start()
  }
  events.on('refreshIndexPage', start)
  events.on('LoginOut', connection.close)
  start()
}

/** Keeps the choices over a restart of the app, as a phone keeps its permissions and settings. */
function keepChoices() {
  const chosen = () => Object.fromEntries(Object.entries(simulators).map(([name, { next }]) => [name, next]))
  const kept = JSON.parse(sessionStorage.getItem(choicesKey) ?? '{}')
  for (const [name, next] of Object.entries(chosen())) Object.assign(next, kept[name])
  watch(chosen, (choices) => sessionStorage.setItem(choicesKey, JSON.stringify(choices)), { deep: true })
}
