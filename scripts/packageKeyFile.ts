/** Holds the public key of the bundle in dist/app, for whoever puts that into a native project: `npx cap run` does so, too. */
export const packageKeyFile = 'dist/package-key.txt'
