/*
 * Reads and changes how a project's editors look and what they show. The look is cached twice: in
 * the view record, and in a pair with one entry per scope. Both mutations show a change at once,
 * after cancelling reads that could overwrite it. When changes overlap, answers and failures are
 * ignored until a single one is left, which then settles the cache: a success writes the stored
 * value, a failure restores the former one and reads again.
 */
import {
  DEFAULT_EDITOR_VIEW_PREFERENCES,
  defaultEditorAppearancePreferences,
  type EditorAppearancePreferences,
  type EditorAppearanceScope,
  type EditorViewPreferences,
} from '@shared/preferences/editor-view-preferences'
import { type QueryClient, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { reportFailure } from '../../kit/popups/report-failure'
import type { WindowApi } from '../window-api'
import { preferenceKeys } from './preference-keys'

type ProjectId = number | null

type AppearancePair = Readonly<Record<EditorAppearanceScope, EditorAppearancePreferences>>
type ViewChange = Parameters<WindowApi['upsertEditorViewPreferences']>[0]
type AppearanceChange = Parameters<WindowApi['upsertEditorAppearancePreferences']>[0]

export const defaultEditorViewPreferences = (projectId: number): EditorViewPreferences => ({
  ...DEFAULT_EDITOR_VIEW_PREFERENCES,
  projectId,
  segmentAppearance: defaultEditorAppearancePreferences(projectId, 'segment'),
  conceptAppearance: defaultEditorAppearancePreferences(projectId, 'concept'),
})

/** What a project's editors show around the text, and how the text looks in each kind of editor. */
export const useEditorViewPreferences = (projectId: ProjectId) =>
  useQuery({
    queryKey: preferenceKeys.editorViewPreferences(projectId),
    // The assertion holds because `enabled` keeps the query from running without a project.
    queryFn: () => window.api.getEditorViewPreferences(projectId!),
    enabled: projectId !== null,
  })

export const useEditorAppearancePreferences = (projectId: ProjectId) =>
  useQuery({
    queryKey: preferenceKeys.editorAppearancePreferences(projectId),
    queryFn: () => window.api.getEditorAppearancePreferences(projectId!),
    enabled: projectId !== null,
  })

/**
 * The two keys let `isLastChange` count both kinds of change together, which is needed because
 * both write to the view record.
 */
const CHANGE_VIEW = ['upsertEditorViewPreferences']
const CHANGE_APPEARANCE = ['upsertEditorAppearancePreferences']

/** The response to an earlier change lacks the later ones, which are shown already. */
const isLastChange = (client: QueryClient) =>
  client.isMutating({ mutationKey: CHANGE_VIEW }) +
    client.isMutating({ mutationKey: CHANGE_APPEARANCE }) ===
  1

/** Restores a cached value, and refetches it, since earlier changes may have failed as well. */
function takeBack(client: QueryClient, queryKey: readonly unknown[], value: unknown) {
  // A later change is still shown and pending, so restoring now would wipe it out. Its own answer
  // settles the cache.
  if (!isLastChange(client)) return
  // Nothing was cached before the change, and setting undefined would leave the optimistic value
  // in place. A reset drops it.
  if (value === undefined) return void client.resetQueries({ queryKey, exact: true })
  client.setQueryData(queryKey, value)
  void client.invalidateQueries({ queryKey, exact: true })
}

/** Optimistic: changes show at once, and are reverted if they can't be stored. */
export function useUpsertEditorViewPreferences() {
  const client = useQueryClient()
  return useMutation({
    mutationKey: CHANGE_VIEW,
    mutationFn: (change: ViewChange) => window.api.upsertEditorViewPreferences(change),
    onMutate: async change => {
      const queryKey = preferenceKeys.editorViewPreferences(change.projectId)
      await client.cancelQueries({ queryKey })
      const before = client.getQueryData<EditorViewPreferences>(queryKey)
      // Before the first read the change is laid over the defaults, so the editors get a complete
      // record.
      const known = before ?? defaultEditorViewPreferences(change.projectId)
      client.setQueryData(queryKey, { ...known, ...change })
      return before
    },
    onError: (error, { projectId }, before) => {
      takeBack(client, preferenceKeys.editorViewPreferences(projectId), before)
      reportFailure(error)
    },
    onSuccess: stored => {
      // The mutation that is being answered still counts as pending, so a count of 1 means that no
      // other is under way.
      if (!isLastChange(client)) return
      client.setQueryData(preferenceKeys.editorViewPreferences(stored.projectId), stored)
    },
  })
}

/**
 * Gives the view record's field for a scope: 'segment' becomes 'segmentAppearance'.
 */
const fieldOf = (scope: EditorAppearanceScope) => `${scope}Appearance` as const

/** Writes the look of one kind of editor into both records that hold it. */
function showAppearance(client: QueryClient, appearance: EditorAppearancePreferences) {
  const { projectId, scope } = appearance
  const pairKey = preferenceKeys.editorAppearancePreferences(projectId)
  const viewKey = preferenceKeys.editorViewPreferences(projectId)
  const pair = client.getQueryData<AppearancePair>(pairKey)
  const view =
    client.getQueryData<EditorViewPreferences>(viewKey) ?? defaultEditorViewPreferences(projectId)
  // If the pair isn't cached, the scope that didn't change is filled from the view record, so the
  // pair is complete.
  client.setQueryData<AppearancePair>(pairKey, {
    segment: pair?.segment ?? view.segmentAppearance,
    concept: pair?.concept ?? view.conceptAppearance,
    [scope]: appearance,
  } as AppearancePair)
  client.setQueryData(viewKey, { ...view, [fieldOf(scope)]: appearance })
}

export function useUpsertEditorAppearancePreferences() {
  const client = useQueryClient()
  return useMutation({
    mutationKey: CHANGE_APPEARANCE,
    mutationFn: (change: AppearanceChange) => window.api.upsertEditorAppearancePreferences(change),
    onMutate: async change => {
      const { projectId, scope } = change
      const pairKey = preferenceKeys.editorAppearancePreferences(projectId)
      const viewKey = preferenceKeys.editorViewPreferences(projectId)
      await Promise.all([
        client.cancelQueries({ queryKey: pairKey }),
        client.cancelQueries({ queryKey: viewKey }),
      ])
      const pair = client.getQueryData<AppearancePair>(pairKey)
      const view = client.getQueryData<EditorViewPreferences>(viewKey)
      // Later spreads win: defaults, then the pair, then the view record, then the change. With a
      // cached size of 20, a change to 24 gives 24, while the fields that it doesn't name keep
      // their cached values.
      showAppearance(client, {
        ...defaultEditorAppearancePreferences(projectId, scope),
        ...pair?.[scope],
        ...view?.[fieldOf(scope)],
        ...change,
      } as EditorAppearancePreferences)
      // Both are kept, since `showAppearance` wrote to both. Either can be undefined, and
      // `takeBack` then resets that entry.
      return { pair, view }
    },
    onError: (error, { projectId }, before) => {
      takeBack(client, preferenceKeys.editorAppearancePreferences(projectId), before?.pair)
      takeBack(client, preferenceKeys.editorViewPreferences(projectId), before?.view)
      reportFailure(error)
    },
    onSuccess: stored => {
      // The answer goes into both records again, so they agree on what was stored.
      if (isLastChange(client)) showAppearance(client, stored)
    },
  })
}
