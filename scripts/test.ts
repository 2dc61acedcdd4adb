import { spawn } from 'node:child_process'
import { findChromium } from './chromium'

interface Outcome {
  name: string
  code: number
  output: string
}

/** Checks types, style and every test, side by side. */
export default async function test(): Promise<void> {
  process.env.CHROMIUM_PATH = findChromium()
  const outcomes = await Promise.all([
    run('types', 'vue-tsc', '--noEmit'),
    run('style', 'eslint', '.'),
    run('format', 'prettier', '--check', '--log-level', 'warn', '.'),
    run('tests', 'vitest', 'run'),
  ])
  for (const { name, code, output } of outcomes) {
    console.log(`\n── ${name}: ${code === 0 ? 'passed' : 'FAILED'}\n${output.trim()}`)
  }
  process.exitCode = outcomes.some(({ code }) => code !== 0) ? 1 : 0
}

function run(name: string, program: string, ...args: string[]): Promise<Outcome> {
  return new Promise((resolve) => {
    const child = spawn('npx', ['--no-install', program, ...args], { shell: process.platform === 'win32' })
    let output = ''
    child.stdout.on('data', (text) => {
      output += text
    })
    child.stderr.on('data', (text) => {
      output += text
    })
    child.on('close', (code) => resolve({ name, code: code ?? 1, output }))
  })
}
