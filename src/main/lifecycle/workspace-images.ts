import type { Shell } from '@desktop-shell'
import { resolveStoredImagePath } from '@main/storage/image-path'
import { getProjectDir } from '@main/storage/setup-record'
import { imageProtocolName } from '@shared/images/built-in-images'

const imageFile = /\.(avif|bmp|gif|ico|jpe?g|png|svg|tiff?|webp)$/i

/** Lets pages show the pictures of the workspace, and nothing else that lies in its folder. */
export function serveWorkspaceImages({ schemes }: Shell): void {
  schemes.serveFiles(imageProtocolName, async url => {
    const file = await resolveStoredImagePath(url, await getProjectDir())
    return file && imageFile.test(file) ? file : null
  })
}
