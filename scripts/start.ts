/*
 * Reads the options, then starts Vite's development server and prints its addresses. A fault in
 * the arguments, found by the parser or by `portOf`, ends in a message with the usage and exit
 * code 1, before a server exists.
 */
import { parseArgs } from 'node:util'
import { createServer } from 'vite'

const usage = `npm start -- [--port 5173] [--host] [--open]
  --port   the port to try first
  --host   serves the network, too: a phone, or the computer around a container
  --open   shows the app in the browser`

/** Serves the app with sample data on one port. */
export default async function start(args: string[]): Promise<void> {
  // Left undefined, the port and host fall to Vite's own configuration and defaults.
  let port: number | undefined
  let host: boolean | undefined
  let open = false
  try {
    const options = {
      port: { type: 'string' },
      host: { type: 'boolean' },
      open: { type: 'boolean' },
      help: { type: 'boolean' },
    } as const
    const { values } = parseArgs({ args, options })
    if (values.help) return console.log(usage)
    if (values.port !== undefined) port = portOf(values.port)
    host = values.host
    open = values.open ?? false
  } catch (error) {
    console.error(`${(error as Error).message}\n\n${usage}`)
    process.exitCode = 1
    return
  }

  const server = await createServer({ mode: 'development', server: { port, host, open } })
  await server.listen()
  console.log('\n  沃岚糖小帆 with sample data\n')
  server.printUrls()
}

function portOf(text: string): number {
  const port = Number(text)
  // `Number` turns an empty text into 0 and letters into NaN, so both fail here, as do `80.5` and
  // `70000`.
  if (!Number.isInteger(port) || port < 1 || port > 65_535) throw new Error(`"${text}" is no port`)
  return port
}
