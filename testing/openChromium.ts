/*
 * Launches a separate browser for one test and offers its page as a person's actions plus script
 * evaluation and pictures.
 */
import { chromium } from 'playwright-core'
import { onTestFinished } from 'vitest'
import { findChromium } from '../scripts/chromium'
import { handOver } from './person'
import { takePhone } from './phone'
import type { OtherPerson } from './webkit'

/** A Chromium of its own, which closes with the test. */
export async function openChromium(address: string, executablePath = findChromium()): Promise<OtherPerson> {
  const browser = await chromium.launch({ executablePath })
  // Registered before the page is made, so the browser also closes when `goto` fails.
  onTestFinished(() => browser.close())
  const page = await (await takePhone(browser)).newPage()
  await page.goto(address)
  return {
    ...handOver(page),
    evaluate: (script) => page.evaluate(script),
    takePicture: (path) => page.screenshot({ path }),
  }
}
