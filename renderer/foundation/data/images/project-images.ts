import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import type { WindowApi } from '../window-api'
import { imageKeys } from './image-keys'

export type ProjectImage = Awaited<ReturnType<WindowApi['getProjectImages']>>[number]
export type ImageUsage = Awaited<ReturnType<WindowApi['getConceptImageUsage']>>[number]

export const useProjectImages = (projectId: number | null | undefined) =>
  useQuery({
    queryKey: imageKeys.projectImages(projectId ?? null),
    queryFn: () => window.api.getProjectImages(projectId!),
    enabled: Boolean(projectId),
    staleTime: 30_000,
  })

/** Lets the writer choose picture files, and takes them into the project. */
export function useUploadProjectImages(projectId: number | null | undefined) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: () => window.api.openImageDialog(projectId!),
    onSettled: () => refreshAfter(client, 'imagesAdded', { projectId: projectId ?? null }),
  })
}

/** Resolves to the path where the writer saved the image, or to null when they cancelled. */
export const useDownloadImage = () =>
  useMutation({ mutationFn: (imageId: number) => window.api.downloadImage(imageId) })

export function useDeleteImage() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (imageId: number) => window.api.deleteImage(imageId),
    onSuccess: () => refreshAfter(client, 'imageDeleted'),
  })
}

export function useUpdateImage() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: ({ id, name }: { id: number; name: string }) =>
      window.api.updateImage(id, { name }),
    onSuccess: image => refreshAfter(client, 'imageRenamed', { projectId: image.project_id }),
  })
}

/** Where an image is shown. Any saved text may change that, so it is read anew for each reader. */
export const useImageUsage = (projectId: number, imageId: number) =>
  useQuery({
    queryKey: imageKeys.projectImageUsage(projectId, imageId),
    queryFn: () => window.api.getConceptImageUsage(projectId, imageId),
  })
