const HELP = '../../../../packages/content/help'

const docsMediaAssets = Object.entries(
  import.meta.glob<string>('../../../../packages/content/help/documentation/*.{mp4,webp}', {
    eager: true,
    query: '?url',
    import: 'default',
  }),
)

const findAsset = (file: string) =>
  docsMediaAssets.find(([path]) => path.endsWith(`/documentation/${file}`))?.[1]

/** The address of a page's video, or of its poster. */
export function getDocsVideoUrl(name: string, extension: 'mp4' | 'webp'): string {
  const url = findAsset(`${name}.${extension}`)
  if (!url) throw new Error(`Missing documentation video: ${name}.${extension}`)
  return url
}

/** A page is worth reading without its video. `help-content.test.ts` tells us when one is missing. */
export const hasDocsVideo = (name: string) =>
  Boolean(findAsset(`${name}.mp4`) && findAsset(`${name}.webp`))

const pictures = import.meta.glob<string>(
  '../../../../packages/content/help/documentation-assets/*.{svg,png,webp,jpg}',
  { eager: true, query: '?url', import: 'default' },
)

/** Where the build has put each picture, by the address that pages write for it. */
export const docsPictureUrls: ReadonlyMap<string, string> = new Map(
  Object.entries(pictures).map(([path, url]) => [path.slice(HELP.length), url]),
)
