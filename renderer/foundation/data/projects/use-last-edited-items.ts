/*
 * Reads the items last edited in a project, and rests while the id is null.
 */
import { useQuery } from '@tanstack/react-query'
import type { WindowApi } from '../window-api'
import { projectKeys } from './project-keys'

/**
 * `[number]` picks one item out of the array that the API promises.
 */
export type LastEditedItem = Awaited<ReturnType<WindowApi['getLastEditedItems']>>[number]

export const useLastEditedItems = (projectId: number | null) =>
  useQuery({
    queryKey: projectKeys.projectLastEditedItems(projectId),
    queryFn: () => {
      // Also narrows the id to a number for the call below.
      if (!projectId) throw new Error('No active project selected')
      return window.api.getLastEditedItems(projectId)
    },
    enabled: projectId !== null,
  })
