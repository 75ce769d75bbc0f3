/*
 * Reads the workspace profile, its statistics by year and the images it can use, and saves changes
 * to the profile. An update puts the returned profile into the cache entry that
 * useWorkspaceProfile reads, so it shows without another request. If the change sets the public
 * flag, that is passed on to setWorldPagePublic.
 */
import { keepPreviousData, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { toast } from '../../kit/popups/toast'
import { translate } from '../../texts/translate'
import { setWorldPagePublic } from '../online/online-account'
import type { WindowApi } from '../window-api'
import { workspaceKeys } from './workspace-keys'

export type WorkspaceProfile = Awaited<ReturnType<WindowApi['getWorkspaceProfile']>>
export type WorkspaceProfileStats = Awaited<ReturnType<WindowApi['getWorkspaceProfileStats']>>
type ProfileChanges = Parameters<WindowApi['updateWorkspaceProfile']>[0]
type ProfileImage = Awaited<ReturnType<WindowApi['getWorkspaceProfileImages']>>[number]

export const useWorkspaceProfile = () =>
  useQuery({
    queryKey: workspaceKeys.workspaceProfile(),
    queryFn: () => window.api.getWorkspaceProfile(),
  })

/**
 * Each year has its own cache entry. While a new year loads, data still holds the answer for the
 * previous one, and isPlaceholderData tells them apart.
 */
export const useWorkspaceProfileStats = (year: number) =>
  useQuery({
    queryKey: workspaceKeys.workspaceProfileStats(year),
    queryFn: () => window.api.getWorkspaceProfileStats(year),
    // The totals are the same for every year.
    placeholderData: keepPreviousData,
  })

/** The images of every project, from which the profile takes its own. */
export const useWorkspaceImages = (enabled: boolean) =>
  useQuery({
    queryKey: workspaceKeys.workspaceImages(),
    // Converted before it is cached, so whatever reads this key finds thumbnail_url and labels.
    queryFn: async () => (await window.api.getWorkspaceProfileImages()).map(toWorkspaceImageRecord),
    enabled,
  })

/** A profile image as the image selector takes it. Labels belong to a project, so it offers none. */
const toWorkspaceImageRecord = (image: ProfileImage) => ({
  ...image,
  thumbnail_url: image.thumbnailUrl,
  labels: [],
})

export function useUpdateWorkspaceProfile() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (changes: ProfileChanges) => window.api.updateWorkspaceProfile(changes),
    onSuccess: (profile, { isPublic }) => {
      client.setQueryData(workspaceKeys.workspaceProfile(), profile)
      // Looks at the requested changes and not at the profile, so an update of other fields leaves
      // the public page alone. The check of the type lets false through, which is a change too.
      // Nothing waits for this call, so the update counts as done before it.
      if (typeof isPublic === 'boolean') void setWorldPagePublic(client, isPublic)
    },
    onError: () => toast.error(translate('profile.errors.updateFailed')),
  })
}
