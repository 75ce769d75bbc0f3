import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import { imageKeys } from './image-keys'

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

/** Answers where the writer had the image saved, or null when they changed their mind. */
export const useDownloadImage = () =>
  useMutation({ mutationFn: (imageId: number) => window.api.downloadImage(imageId) })

export function useDeleteImage() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (imageId: number) => window.api.deleteImage(imageId),
    onSuccess: () => refreshAfter(client, 'imageDeleted'),
  })
}
