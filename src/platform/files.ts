import type { FileInfo } from '@capacitor/filesystem'
import { decodeText } from './decodeText'
import { isMentioned } from './keyValue'
import { nativeShell } from './shell'

/** A browser's temporary files by their paths; they last as long as the page. */
const kept = new Map<string, Blob>()
/** The folder in a phone's cache for temporary files. */
const temporaryFolder = 'temporary'
/** Its address on an iPhone. Each update of the app moves the folder, and stored paths still name the old place. */
let iphoneFolder = ''

/** To be called before a stored path is used. */
export async function findFiles(): Promise<void> {
  if (!isIphone()) return
  try {
    const { Directory, Filesystem } = await import('@capacitor/filesystem')
    const { uri } = await Filesystem.getUri({ directory: Directory.Cache, path: temporaryFolder })
    iphoneFolder = uri.replace(/\/?$/, '/')
  } catch (error) {
    warn(error)
  }
}

/**
 * Gives an app-local path: in a native shell the file's address ("file:///…"), in a browser a blob address that ends
 * in "#" and the file's name.
 */
export async function saveTemporaryFile(blob: Blob, name = `file.${extensionOf(blob)}`): Promise<string> {
  if (nativeShell())
    return writeToCache(blob, `${Date.now()}-${++filesWritten}-${name.replace(/[^\p{L}\p{N}._-]/gu, '_')}`)
  const path = `${URL.createObjectURL(blob)}#${encodeURIComponent(name)}`
  kept.set(path, blob)
  return path
}

/** Removes all temporary files at a logout: the pictures and recordings belong to that user. */
export function removeTemporaryFiles(): void {
  for (const path of kept.keys()) URL.revokeObjectURL(path.replace(/#.*/, ''))
  kept.clear()
  if (nativeShell()) emptyShellFolders().catch(warn)
}

/** Removes a temporary file that is no longer needed. Any other address is left alone. */
export function removeTemporaryFile(path: string): void {
  if (kept.delete(path)) URL.revokeObjectURL(path.replace(/#.*/, ''))
  else if (nativeShell() && path.startsWith('file:')) deleteShellFile(path).catch(warn)
}

async function deleteShellFile(path: string): Promise<void> {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const ofCamera = /\/Android\/data\/[^/]+\/files\/(Pictures\/.+)/.exec(path)?.[1]
  // Named by its whole path, the photo counts as a shared file, for which Android up to 12 asks for a permission.
  await Filesystem.deleteFile(ofCamera ? { directory: Directory.External, path: ofCamera } : { path })
}

/** Removes temporary files of the app's last run, except those that a draft or an unsent message still uses. */
export function removeLeftFiles(): void {
  const startedAt = performance.timeOrigin
  if (nativeShell())
    emptyShellFolders(
      ({ name, mtime }) => mtime < startedAt && !isMentioned(name) && !isMentioned(encodeURI(name)),
    ).catch(warn)
}

const warn = (error: unknown): void => console.warn('Temporary files', error)

async function emptyShellFolders(mayGo: (file: FileInfo) => boolean = () => true): Promise<void> {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const ofCamera = isIphone()
    ? { directory: Directory.Temporary, path: '' }
    : { directory: Directory.External, path: 'Pictures' }
  const folders = [
    { directory: Directory.Cache, path: temporaryFolder },
    { directory: Directory.Cache, path: '' }, // pictures from the album
    ofCamera,
  ]
  for (const folder of folders) {
    const { files } = await Filesystem.readdir(folder).catch(() => ({ files: [] })) // the folder may not exist yet
    for (const file of files) {
      if (file.type === 'file' && mayGo(file))
        await Filesystem.deleteFile({ ...folder, path: `${folder.path}/${file.name}` })
    }
  }
}

/** Reads an app-local file, or whatever else an address names. */
export async function readFile(path: string): Promise<Blob> {
  const file = kept.get(path)
  if (file) return file
  // An iPhone's shell gives a sound or a video no status unless it is asked for a range.
  const options = isIphone() && path.startsWith('file:') ? { headers: { Range: 'bytes=0-' } } : undefined
  // Before iOS 17 the shell finds no file if Chinese letters or spaces stand unescaped in its address.
  const { href } = new URL(displayUrl(path), location.href)
  const response = await fetch(href, options)
  if (!response.ok) throw new Error('readFile:fail file not found')
  return response.blob()
}

/** The file as a data URL: its type and its content in Base64. */
export async function readDataUrl(path: string): Promise<string> {
  return path.startsWith('data:') ? path : toDataUrl(await readFile(path))
}

/**
 * Gives a path that still works after a restart. A browser's own paths do not, so there it is a data URL with the whole
 * content.
 */
export async function lastingPath(path: string): Promise<string> {
  return nativeShell() ? path : readDataUrl(path)
}

/** The address under which a picture, a sound or a video element finds the file. Other addresses stay as they are. */
export function displayUrl(path: string): string {
  const present = iphoneFolder ? path.replace(/^file:.*\/temporary\//, iphoneFolder) : path
  return /^(file|content):/.test(path) ? (shellFiles()?.convertFileSrc(present) ?? path) : path
}

/** The file's place on the device, in the form that native plug-ins take. In a browser the path stays as it is. */
export function fullPath(path: string): string {
  return path.startsWith('file://') ? decodeText(path.slice('file://'.length)) : path
}

/** The file's name, for an upload. */
export function fileName(path: string): string {
  return decodeText(path.split(/[/#]/).at(-1) ?? '')
}

const isIphone = () => nativeShell()?.getPlatform() === 'ios'
const shellFiles = () => nativeShell() as { convertFileSrc(path: string): string } | undefined

/** The bridge takes texts only, so a large video crosses it in pieces. */
const pieceBytes = 1_500_000
let filesWritten = 0

async function writeToCache(blob: Blob, name: string): Promise<string> {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const file = { path: `${temporaryFolder}/${name}`, directory: Directory.Cache }
  const { uri } = await Filesystem.writeFile({
    ...file,
    data: await toBase64(blob.slice(0, pieceBytes)),
    recursive: true,
  })
  for (let start = pieceBytes; start < blob.size; start += pieceBytes) {
    await Filesystem.appendFile({ ...file, data: await toBase64(blob.slice(start, start + pieceBytes)) })
  }
  return uri
}

async function toBase64(blob: Blob): Promise<string> {
  return (await toDataUrl(blob)).split(',')[1] ?? ''
}

function toDataUrl(blob: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error ?? new Error('readFile:fail'))
    reader.readAsDataURL(blob)
  })
}

function extensionOf(blob: Blob): string {
  return /\/(\w+)/.exec(blob.type)?.[1] ?? 'bin'
}
