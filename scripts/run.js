// Runs one of the project's commands (scripts/<name>.ts). First it installs missing or outdated packages.
// This file has to work in old versions of Node.js too, since it tells their users which version they need.
import { spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

process.chdir(fileURLToPath(new URL('..', import.meta.url)))

// With any other version, npm leaves out packages without an error. package.json names the same versions.
const { node } = process.versions
const [major, minor] = node.split('.').map(Number)
if (!(major === 20 ? minor >= 19 : major > 22 || (major === 22 && minor >= 13))) {
  console.error(`The app needs Node.js 22.13 or newer, or 20.19 and later versions of 20; this is ${node}.`)
  process.exit(1)
}

const stamp = 'node_modules/.installed-lock'
const lock = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex')
const installation = `${lock} ${process.platform} ${process.arch}` // some packages contain programs for one system only
if (!existsSync(stamp) || readFileSync(stamp, 'utf8') !== installation) {
  console.log('Installing packages …')
  const { status } = spawnSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
  if (status !== 0) process.exit(status || 1)
  writeFileSync(stamp, installation)
}

async function run([command, ...args]) {
  const { runnerImport } = await import('vite')
  const { NODE_ENV } = process.env
  const { module } = await runnerImport(`./scripts/${command}.ts`, { configFile: false, logLevel: 'warn' })
  // The import sets this to "development". A build would then ship the slow development version of Vue.
  if (!NODE_ENV) delete process.env.NODE_ENV
  if (args.length && !module.default.length) {
    console.error(`npm run ${command} takes no arguments`)
    process.exit(1)
  }
  await module.default(args)
}
run(process.argv.slice(2))
