/** The licences of the shipped packages, which the build reads from the lock file. */
declare module 'virtual:license-notices' {
  export const notices: {
    readonly harper: { readonly version: string; readonly text: string }
    readonly fonts: readonly { readonly title: string; readonly text: string }[]
    readonly dictionaries: string
    readonly software: string
  }
}
