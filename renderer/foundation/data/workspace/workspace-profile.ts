import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { toast } from '../../kit/toast'
import { translate } from '../../texts/translate'
import type { WindowApi } from '../window-api'
import { workspaceKeys } from './workspace-keys'

type ProfileChanges = Parameters<WindowApi['updateWorkspaceProfile']>[0]
type ProfileImage = Awaited<ReturnType<WindowApi['getWorkspaceProfileImages']>>[number]

export const useWorkspaceProfile = () =>
  useQuery({
    queryKey: workspaceKeys.workspaceProfile(),
    queryFn: () => window.api.getWorkspaceProfile(),
  })

export const useWorkspaceProfileStats = (year: number) =>
  useQuery({
    queryKey: workspaceKeys.workspaceProfileStats(year),
    queryFn: () => window.api.getWorkspaceProfileStats(year),
  })

/** The images of every project, from which the profile takes its own. */
export const useWorkspaceImages = (enabled: boolean) =>
  useQuery({
    queryKey: workspaceKeys.workspaceImages(),
    queryFn: () => window.api.getWorkspaceProfileImages(),
    enabled,
  })

/** A profile image with the names that images of projects have. */
export const toWorkspaceImageRecord = ({
  id,
  name,
  url,
  thumbnailUrl,
  width,
  height,
}: ProfileImage) => ({ id, name, url, thumbnail_url: thumbnailUrl, width, height })

export function useUpdateWorkspaceProfile() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (changes: ProfileChanges) => window.api.updateWorkspaceProfile(changes),
    onSuccess: profile => client.setQueryData(workspaceKeys.workspaceProfile(), profile),
    onError: () => toast.error(translate('profile.errors.updateFailed')),
  })
}
