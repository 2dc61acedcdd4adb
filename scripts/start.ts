import { createServer } from 'vite'

/** Opens the app with sample data on one port. */
export default async function start(): Promise<void> {
  const server = await createServer({ mode: 'development' })
  await server.listen()
  console.log('\n  沃岚糖小帆 with sample data\n')
  server.printUrls()
}
