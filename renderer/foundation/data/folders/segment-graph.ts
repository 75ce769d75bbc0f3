/*
 * Reads the outline of a project and keeps the positions of the cards in a graph. Positions are
 * cached as a map by position key, separately for each project and root folder. Moving cards
 * writes to that map first and then to storage, so the cards don't wait for the main process.
 */
import {
  type NodePosition,
  positionKey,
  type SegmentGraphView,
} from '@shared/planning/node-positions'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import type { Id } from '../keys-under'
import { folderKeys } from './folder-keys'

export const useProjectOutline = (projectId: Id) =>
  useQuery({
    queryKey: folderKeys.segmentGraphOfProject(projectId),
    // The assertion is covered by `enabled`, which holds the query back without a project id.
    queryFn: () => window.api.getProjectOutline(projectId!),
    enabled: Boolean(projectId),
  })

const keyOf = ({ projectId, graphRootFolderId }: SegmentGraphView) =>
  folderKeys.nodePositions(projectId, graphRootFolderId)

/**
 * If two positions share a key, the later one wins.
 */
const byKey = (positions: readonly NodePosition[]) =>
  new Map(positions.map(position => [positionKey(position), position]))

/** Where the writer has put the cards of a graph, by position key. */
export const useNodePositions = (view: SegmentGraphView) =>
  useQuery({
    queryKey: keyOf(view),
    queryFn: async () => byKey(await window.api.getSegmentGraphNodePositions(view)),
  })

/** Returns a function that updates positions at once, and stores those that `canStore` accepts. */
export function useSaveNodePositions(view: SegmentGraphView) {
  const client = useQueryClient()
  const { mutateAsync } = useMutation({
    mutationFn: (positions: readonly NodePosition[]) =>
      window.api.upsertSegmentGraphNodePositions(view, positions),
    // The moved cards are not put back by hand; a failed save asks for the same refresh as
    // clearing does.
    onError: () => refreshAfter(client, 'nodePositionsChanged'),
  })
  return <Position extends NodePosition>(
    positions: readonly Position[],
    canStore: (position: Position) => boolean,
  ) => {
    // A read begun before the move could otherwise overwrite the new positions when it finishes.
    void client.cancelQueries({ queryKey: keyOf(view) })
    // Builds a new map rather than changing the cached one. New entries come last and so replace
    // those with the same key, and an unread graph starts from an empty map.
    client.setQueryData<ReturnType<typeof byKey>>(
      keyOf(view),
      (known = new Map()) => new Map([...known, ...byKey(positions)]),
    )
    // Positions that `canStore` refuses are still shown, but live only in the cache.
    return mutateAsync(positions.filter(canStore))
  }
}

export function useClearNodePositions(view: SegmentGraphView) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: () => window.api.clearSegmentGraphNodePositions(view),
    onSuccess: () => refreshAfter(client, 'nodePositionsChanged'),
  })
}
