export const imageProtocolName = 'uploaded-image'

/** What every stored image URL begins with. The rest is a path below the workspace folder. */
export const imageProtocol = `${imageProtocolName}://`

const builtInFolder = 'built-in/'

/**
 * The cloud scenes that ship with the program. Projects refer to them and never copy them, so these
 * file names stand in stored URLs and stay as they are.
 */
export const builtInCloudImages = [
  { fileName: 'cloud-light.webp', name: 'Clouds — Light' },
  { fileName: 'cloud-dark.webp', name: 'Clouds — Dark' },
  { fileName: 'cloud-purple.webp', name: 'Clouds — Purple' },
  { fileName: 'cloud-blue.webp', name: 'Clouds — Blue' },
  { fileName: 'cloud-sunset.webp', name: 'Clouds — Sunset' },
  { fileName: 'cloud-rose.webp', name: 'Clouds — Rose' },
] as const

export const builtInCloudImageSize = { width: 1728, height: 972 } as const

/** In a wide banner, the middle of a scene would cut off the sun or moon above the clouds. */
export const BUILT_IN_CLOUD_POSITION_Y = '20'

/** The URL under which a file of the workspace is stored; its path is relative, with "/" between parts. */
export function storedImageUrl(relativePath: string): string {
  return imageProtocol + encodeURIComponent(relativePath)
}

export function builtInImageUrl(fileName: string): string {
  return storedImageUrl(builtInFolder + fileName)
}

/** The path that a stored image URL spells; null for other URLs and for a broken encoding. */
export function decodeImageUrl(url: string): string | null {
  if (!url.startsWith(imageProtocol)) return null
  try {
    return decodeURIComponent(url.slice(imageProtocol.length))
  } catch {
    return null
  }
}

/** The file name of the shipped scene that a URL names, or null. */
export function parseBuiltInImageUrl(url: string): string | null {
  const path = decodeImageUrl(url)
  const scene = builtInCloudImages.find(({ fileName }) => path === builtInFolder + fileName)
  return scene?.fileName ?? null
}
