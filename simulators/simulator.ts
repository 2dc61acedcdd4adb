import { reactive } from 'vue'
import { nativePlugin, type PluginMethod, type PluginResult, providePlugin } from '@/platform/plugins'
import { platformName } from '@/platform/system'

/**
 * What a person or a test can choose for a simulated device. Each key is an outcome; the first one is the usual one.
 */
interface Choice<Key extends string = string> {
  title: string
  options: Readonly<Record<Key, string>>
}

type Choices = Readonly<Record<string, Choice>>
type KeyOf<Given extends Choice> = keyof Given['options'] & string

/** An option that asks the person each time: a sheet then shows the other options. */
export const ask = { ask: '每次询问' }

export interface Question {
  title: string
  /** The texts that the real plug-in would show. */
  lines: readonly string[]
  options: readonly { key: string; label: string }[]
}

/** How the simulators ask a person. Without a page, as in tests, nobody is asked and nothing takes time. */
export const stage = {
  isRealTime: false,
  ask: async ({ options }: Question): Promise<string> => options[0]?.key ?? '',
  /** Shows the choices of one simulator, as the phone's settings would. */
  openSettings: (_simulator: Simulator): void => {},
}

export const isIos = () => platformName() === 'ios'

export function pause(ms: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, stage.isRealTime ? ms : 0))
}

interface Call {
  id: number
  at: Date
  plugin: string
  method: string
  argumentRecord: object
  answers: PluginResult[]
}

const callsKept = 200
let lastCallId = 0

/** Every call of a simulated plug-in, the latest last. */
export const calls = reactive<Call[]>([])

type Methods = Record<string, (argumentRecord: never, answer: (result: PluginResult) => void) => unknown>

/** A simulated device or service, with its choices and the plug-ins through which the app reaches it. */
export class Simulator<Given extends Choices = Choices> {
  /** The chosen outcomes. */
  readonly next: { [Name in keyof Given]: KeyOf<Given[Name]> }
  /** Resets the device's other state. */
  onReset = () => {}
  private readonly plugins: Record<string, Record<string, PluginMethod>> = {}

  constructor(
    readonly title: string,
    readonly choices: Given,
  ) {
    this.next = reactive(this.usual()) as typeof this.next
  }

  reset() {
    Object.assign(this.next, this.usual())
    this.onReset()
  }

  /** Gives the outcome of a choice. If it is "ask", a sheet with these lines asks the person. */
  async decide<Name extends keyof Given & string>(name: Name, lines: readonly string[] = []) {
    type Outcome = Exclude<KeyOf<Given[Name]>, 'ask'>
    if (this.next[name] !== 'ask') return this.next[name] as Outcome
    const { title, options } = this.choices[name] as Choice
    const answers = Object.entries(options)
      .filter(([key]) => key !== 'ask')
      .map(([key, label]) => ({ key, label }))
    return (await stage.ask({ title, lines, options: answers })) as Outcome
  }

  plugin(name: string, methods: Methods) {
    this.plugins[name] = Object.fromEntries(
      Object.entries(methods).map(([method, run]) => [method, recorded(name, method, run as PluginMethod)]),
    )
  }

  /**
   * Puts the plug-ins where the app looks for them, but leaves real ones in place. Returns a function that removes
   * them.
   */
  provide(): () => void {
    const removals = Object.entries(this.plugins)
      .filter(([name]) => !nativePlugin(name))
      .map(([name, methods]) => providePlugin(name, methods))
    return () => removals.forEach((remove) => remove())
  }

  private usual() {
    return Object.fromEntries(
      Object.entries(this.choices).map(([name, { options }]) => [name, Object.keys(options)[0]]),
    )
  }
}

function recorded(plugin: string, method: string, run: PluginMethod): PluginMethod {
  return (argumentRecord, callback) => {
    calls.push({ id: ++lastCallId, at: new Date(), plugin, method, argumentRecord, answers: [] })
    const call = calls.at(-1)
    calls.splice(0, calls.length - callsKept)
    run(argumentRecord, (result) => {
      call?.answers.push(result)
      callback(result)
    })
  }
}

export const success = (data?: unknown): PluginResult => ({ code: 'success', data })
export const failure = (msg: string): PluginResult => ({ code: 'fail', msg })
