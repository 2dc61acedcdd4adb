/**
 * Holds the public key of the build in dist/app. It is read when that build is put into a native project, also by `npx
 * cap run`.
 */
export const packageKeyFile = 'dist/package-key.txt'
