import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import type { QueryClient } from '@tanstack/react-query'

export type Picture = {
  readonly content: Blob
  readonly fileName: string
  readonly name: string
}

/** Gives a picture that came with the clipboard to the project. */
export async function storePicture(
  client: QueryClient,
  projectId: number,
  { content, ...names }: Picture,
) {
  const bytes = new Uint8Array(await content.arrayBuffer())
  const image = await window.api.saveImageBytes({ projectId, bytes, ...names })
  void refreshAfter(client, 'imagesAdded', { projectId })
  return image
}
