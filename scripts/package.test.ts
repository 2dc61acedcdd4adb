/*
 * Packs a small folder of two real pages, signs the zip with a freshly made RSA key, and checks
 * that the files come back under their paths and that the first signature holds for these bytes.
 * The temporary folder is made once, when the module loads, and goes after each test, so a further
 * test would start without it.
 */
import { createVerify, generateKeyPairSync } from 'node:crypto'
import { cpSync, mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { strFromU8, unzipSync } from 'fflate'
import { afterEach, expect, it } from 'vitest'
import { isPackageKey } from '../settings'
import { packFolder } from './package'
import { signPackage } from './signPackage'

const folder = mkdtempSync(join(tmpdir(), 'package-'))
afterEach(() => rmSync(folder, { recursive: true }))

it('packs every file under its path, with a signature that phones accept for these files alone', () => {
  cpSync('public/static/html', join(folder, 'static/html'), { recursive: true })
  cpSync('public/outdated.html', join(folder, 'index.html'))
  const { privateKey, publicKey } = generateKeyPairSync('rsa', { modulusLength: 2048 })
  const content = packFolder(folder)
  const [signature = ''] = signPackage(content, '3.6.0', privateKey).split('\n')

  const files = unzipSync(content)
  expect(Object.keys(files)).toEqual(expect.arrayContaining(['index.html', 'static/html/privacy.html']))
  // If `index.html` were absent, the zip itself would be decoded here, which cannot equal the
  // page, so the test still fails.
  expect(strFromU8(files['index.html'] ?? content)).toBe(readFileSync('public/outdated.html', 'utf8'))

  expect(isPackageKey(publicKey.export({ type: 'spki', format: 'der' }).toString('base64'))).toBe(true)
  const accepts = (package_: Uint8Array) =>
    createVerify('RSA-SHA256').update(package_).verify(publicKey, Buffer.from(signature, 'base64'))
  expect([accepts(content), accepts(Buffer.concat([content, content]))]).toEqual([true, false])
})
