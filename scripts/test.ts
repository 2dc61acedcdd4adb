import { spawn } from 'node:child_process'
import { stripVTControlCharacters } from 'node:util'
import { findChromium } from './chromium'
import { installEngines } from './engines'
import { refuse } from './refuse'

interface Outcome {
  name: string
  failed: boolean
  output: string
}

/**
 * Checks types, style and all tests, and prints each result as it comes. The browser tests run last and alone, since
 * they wait only as long as a user would. With CI set, nothing may be left out.
 */
export default async function test(): Promise<void> {
  process.env.CHROMIUM_PATH = findChromium()
  const missing = installEngines().join(' and ')
  if (missing && process.env.CI) refuse(`This machine lacks ${missing}.`)
  const outcomes = await Promise.all([
    run('types', 'vue-tsc', '--noEmit'),
    run('style', 'eslint', '.'),
    run('format', 'prettier', '--check', '--log-level', 'warn', '.'),
    run('tests', 'vitest', 'run', '--project=unit', '--reporter=dot'),
  ])
  outcomes.push(await run('browser', 'vitest', 'run', '--project=browser', '--reporter=dot'))
  const failed = outcomes.filter((outcome) => outcome.failed).map(({ name }) => name)
  console.log(failed.length ? `\nFAILED: ${failed.join(', ')}` : '\nAll passed')
  if (missing) console.log(`Left out: the roads in ${missing}`)
  for (const { output } of outcomes.slice(-2)) console.log(countOf(output))
  process.exitCode = failed.length ? 1 : 0
}

async function run(name: string, program: string, ...args: string[]): Promise<Outcome> {
  const start = performance.now()
  const child = spawn('npx', ['--no-install', program, ...args], { shell: process.platform === 'win32' })
  let output = ''
  for (const stream of [child.stdout, child.stderr]) {
    stream.setEncoding('utf8').on('data', (text: string) => {
      output += text
    })
  }
  const code = await new Promise((resolve) => {
    child.on('close', resolve)
  })
  output = stripVTControlCharacters(output)
  const failed = code !== 0
  const seconds = Math.round((performance.now() - start) / 1000)
  console.log(`${failed ? '✗' : '✓'} ${name.padEnd(8)}${String(seconds).padStart(4)} s`)
  if (failed) console.log(`\n${faultsIn(output).trim()}\n`)
  return { name, failed, output }
}

/** Leaves out the progress dots, and the logs of tests that have passed. */
const faultsIn = (output: string): string => /^⎯+ (Failed|Unhandled) [^]*/m.exec(output)?.[0] ?? output

/** The summary at the end of the test runner's output. */
const countOf = (output: string): string => /^ *Test Files [^]*/m.exec(output)?.[0].trimEnd() ?? 'No test has run.'
