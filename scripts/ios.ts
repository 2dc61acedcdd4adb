import { syncShell } from './native'

export default async function ios(args: string[]): Promise<void> {
  await syncShell('ios', args)
  console.log(`
The iPhone and iPad project is in ios/. To build it you need a Mac with Xcode 26 or newer:
  open ios/App/App.xcodeproj
Choose your team under Signing; push, sharing, payment and device plug-ins are yours to add (see the README).`)
}
