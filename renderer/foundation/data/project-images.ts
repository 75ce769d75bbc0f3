import { useMutation, useQuery } from '@tanstack/react-query'
import { queryKeys } from './query-keys'

export const useProjectImages = (projectId: number | null | undefined) =>
  useQuery({
    queryKey: queryKeys.projectImages(projectId ?? null),
    queryFn: () => window.api.getProjectImages(projectId!),
    enabled: Boolean(projectId),
    staleTime: 30_000,
  })

/** Answers where the writer had the image saved, or null when they changed their mind. */
export const useDownloadImage = () =>
  useMutation({ mutationFn: (imageId: number) => window.api.downloadImage(imageId) })
