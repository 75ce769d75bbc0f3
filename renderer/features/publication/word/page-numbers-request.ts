/** An `@font-face` rule of the page. A worker has none of the page's fonts until it loads them itself. */
export type FontSource = {
  readonly family: string
  readonly source: string
  readonly descriptors: FontFaceDescriptors
}

export type PageNumbersRequest = {
  readonly file: Uint8Array
  readonly fonts: readonly FontSource[]
  readonly language: string
}

export type PageNumbersReply =
  { readonly bookmarks: ReadonlyMap<string, string> } | { readonly error: string }
