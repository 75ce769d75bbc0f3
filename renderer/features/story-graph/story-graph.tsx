/*
 * Draws the story graph of one project, with its buttons laid over the canvas. The outer component
 * gives the heading, the next waits until both the story and the saved preferences are there, and
 * the innermost draws. That one narrows the story to what the preferences show before the canvas
 * gets it, while the groups and filters panels get options made from the whole story. Panel
 * changes go back through one shared save function, and the fit and export buttons reach the
 * drawing through a ref that the canvas is handed.
 */
import Download01Icon from '@hugeicons/core-free-icons/Download01Icon'
import FitToScreenIcon from '@hugeicons/core-free-icons/FitToScreenIcon'
import { useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import {
  useGraphPreferences,
  useUpsertGraphPreferences,
} from '@pages/foundation/data/story-graph/graph-preferences'
import { Skeleton } from '@pages/foundation/kit/loading/skeleton'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import type { GraphPreferences, GraphSettings } from '@shared/planning/graph-preferences'
import { useMemo, useRef } from 'react'
import { GraphButton } from '../graphs/graph-button'
import { exportStoryGraphPng } from './drawing/export-png'
import type { GraphStage } from './drawing/graph-stage'
import { selectShownStory } from './model/shown-story'
import type { Story } from './model/story-graph-model'
import { useStory } from './model/use-story'
import { GraphDisplayPanel } from './panels/graph-display-panel'
import { GraphFiltersPanel } from './panels/graph-filters-panel'
import { GraphGroupsPanel } from './panels/graph-groups-panel'
import { graphOptionsOf } from './panels/graph-options'
import { StoryGraphCanvas } from './story-graph-canvas'

/** The web of a project's concepts and segments, under its own heading. */
export function StoryGraph({ projectId }: { readonly projectId: number }) {
  const { t } = useTranslation()
  // The key remounts the content when the project changes, so the stage ref and other local state
  // of one project don't carry over to the next.
  return (
    <section aria-label={t('common.storyGraph')} className="grid grid-cols-1 gap-3">
      <h2 className="font-serif text-lg font-medium">{t('common.storyGraph')}</h2>
      <Content key={projectId} projectId={projectId} />
    </section>
  )
}

function Content({ projectId }: { readonly projectId: number }) {
  const { t } = useTranslation()
  const preferences = useGraphPreferences(projectId)
  // A failure of the story comes first. The default applies when that is undefined, so a failed
  // preferences query is reported, and retried, in its place.
  const { story, failed = preferences.isError ? preferences : undefined } = useStory(projectId)
  // Data wins over failure: once both parts are there, a failure no longer replaces the graph.
  // Until then, no failure means still loading.
  if (!story || !preferences.data) {
    if (!failed) return <Skeleton className="loading-place h-128" />
    return <LoadFailure error={failed.error} onRetry={() => void failed.refetch()} />
  }
  // Segments without links don't make a graph: three loose segments count as empty, one loose
  // concept doesn't. A story with no nodes is empty too, since every() holds for an empty array.
  const isEmpty =
    story.links.length === 0 && story.nodes.every(node => node.entityType === 'segment')
  if (isEmpty) return <p className="empty-state">{t('graph.empty.description')}</p>
  return <Graph story={story} preferences={preferences.data} />
}

function Graph({ story, preferences }: { story: Story; preferences: GraphPreferences }) {
  const { t } = useTranslation()
  const stage = useRef<GraphStage>(null)
  const { preview, save } = useUpsertGraphPreferences(preferences.projectId)
  // Taken out so that the memo below depends on these five alone; a change to another preference
  // doesn't select the story again.
  const { showConcepts, showSegments, showRelationships, showMentions, filters } = preferences
  const shown = useMemo(
    () =>
      selectShownStory(story, {
        showConcepts,
        showSegments,
        showRelationships,
        showMentions,
        filters,
      }),
    [story, showConcepts, showSegments, showRelationships, showMentions, filters],
  )
  const hintOf = useNamesakeHints()
  const options = useMemo(() => graphOptionsOf(story, hintOf), [story, hintOf])
  const update = (patch: Partial<GraphSettings>) => void attempt(() => save(patch))
  // Reads the frame at the moment of the click and does nothing while there is no stage. The
  // export is awaited so that its failure reaches attempt, which holds the message for it.
  const exportPng = async () => {
    const frame = stage.current?.frame()
    if (frame) await exportStoryGraphPng(frame, 'story-graph.png')
  }
  return (
    <div className="relative h-128 rounded-lg border border-border">
      <StoryGraphCanvas story={shown} settings={preferences} stage={stage} />
      {shown.nodes.length === 0 && (
        <p className="pointer-events-none absolute inset-0 grid place-items-center text-muted-foreground">
          {t('graph.nothingShown')}
        </p>
      )}
      <div className="absolute top-2 right-2 grid gap-0.5">
        <GraphDisplayPanel preferences={preferences} update={update} preview={preview} />
        <GraphGroupsPanel preferences={preferences} update={update} options={options} />
        <GraphFiltersPanel preferences={preferences} update={update} options={options} />
        <GraphButton
          icon={FitToScreenIcon}
          tooltip={t('segmentGraph.fit')}
          tooltipPosition="left"
          onClick={() => stage.current?.fit()}
        />
        <GraphButton
          icon={Download01Icon}
          tooltip={t('graph.savePng')}
          tooltipPosition="left"
          onClick={() => attempt(exportPng, t('graph.savePngFailed'))}
        />
      </div>
    </div>
  )
}
