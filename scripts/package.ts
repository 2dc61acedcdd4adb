/*
 * Checks the signing key first, so that a wrong one stops the command before anything is built.
 * Then it builds the app, zips the output in memory, and writes the zip with its signatures beside
 * it. The bytes that are signed are the same ones that were written.
 */
import { createPrivateKey, createPublicKey } from 'node:crypto'
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join, relative, sep } from 'node:path'
import { zipSync } from 'fflate'
import { build, loadEnv } from 'vite'
import { isPackageKey } from '../settings'
import { appVersion } from '../src/platform/appVersion'
import { refuse } from './refuse'
import { signPackage } from './signPackage'

const bundle = 'dist/package'

/**
 * Writes the production build as a package. Phones with the native app install it in place of their present version.
 */
export default async function writePackage([environment = 'production']: string[]): Promise<void> {
  // Vite reads only names with `VITE_` by default, so `UPDATE_` has to be listed for the key
  // file's name to arrive here.
  const { UPDATE_PRIVATE_KEY: keyFile, VITE_UPDATE_PUBLIC_KEY: phonesKey } = loadEnv(environment, process.cwd(), [
    'UPDATE_',
    'VITE_',
  ])
  const settingsFile = `.env.${environment}`
  if (!keyFile)
    refuse(`Phones take only packages that you have signed. Make a key, and keep it outside of this folder:
  openssl genrsa -out ../update-key.pem 2048
Then name its file in ${settingsFile}:
  UPDATE_PRIVATE_KEY=../update-key.pem`)

  const key = createPrivateKey(readFileSync(keyFile))
  // The public half is derived from the private key and brought into the form of the setting,
  // base64 of the DER bytes, so that plain text comparison tells whether the two belong together.
  const publicKey = createPublicKey(key).export({ type: 'spki', format: 'der' }).toString('base64')
  if (!isPackageKey(publicKey)) refuse(`${keyFile} is not an RSA key of 2048 bits`)
  if (publicKey !== phonesKey)
    refuse(`Phones could not check the package. Give them the public half of your key, in ${settingsFile}:
  VITE_UPDATE_PUBLIC_KEY=${publicKey}
Then put a new version of the native app into the stores (npm run android, npm run ios): it takes packages.`)

  // The folder is emptied since `packFolder` takes whatever lies in it: leftovers of an earlier
  // build would end up in the package.
  await build({ mode: environment, build: { outDir: bundle, emptyOutDir: true } })
  const content = packFolder(bundle)
  const file = `dist/tangxiaofan-${appVersion.name}.wgt`
  writeFileSync(file, content)
  writeFileSync(`${file}.sig`, signPackage(content, appVersion.name, key))
  console.log(`
${file} (${(content.length / 1e6).toFixed(1)} MB) and its signatures, ${file}.sig, belong side by side into the file store.
Phones with an older version than ${appVersion.name} take it once the update centre names it.`)
}

/** Packs a folder into a zip file. */
export function packFolder(folder: string): Uint8Array {
  const files = readdirSync(folder, { recursive: true, withFileTypes: true }).filter((entry) => entry.isFile())
  const paths = files.map(({ parentPath, name }) => join(parentPath, name))
  // Names in a zip have forward slashes on every system and start at the packed folder:
  // `dist/package/static/html/privacy.html` becomes `static/html/privacy.html`.
  const nameInside = (path: string) => relative(folder, path).split(sep).join('/')
  return zipSync(Object.fromEntries(paths.map((path) => [nameInside(path), readFileSync(path)])))
}
