import CubeIcon from '@hugeicons/core-free-icons/CubeIcon'
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import type { IconSvgElement } from '@hugeicons/react'
import { entityDisplayQueryOptions } from '@pages/foundation/data/mentions/entity-display'
import {
  useMainNavigationPreferences,
  useUpsertMainNavigationPreferences,
} from '@pages/foundation/data/preferences/main-navigation-preferences'
import { useProjects } from '@pages/foundation/data/projects/projects'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { projectNavigationItems } from '@pages/workspace/pages/rail-pages'
import { entityPath } from '@shared/content/entity-path'
import {
  defaultMainNavigationPreferences,
  type MainNavigationItem as Preference,
} from '@shared/preferences/main-navigation-preferences'
import { useQueries } from '@tanstack/react-query'

/** A page of the project, or a segment or concept that the writer has pinned. */
export type RailItem = {
  readonly id: string
  readonly url: string
  readonly title: string
  readonly icon: IconSvgElement
  readonly dataTutorial?: string
}

type Pin = Extract<Preference, { kind: 'segment' | 'concept' }>

export function useRailEntries(projectId: number) {
  const { t } = useTranslation()
  const flags = useProjects(projectId).data?.projects.feature_flags
  const { data: stored, refetch } = useMainNavigationPreferences(projectId)
  const { items } = stored ?? defaultMainNavigationPreferences(projectId)
  const { mutate } = useUpsertMainNavigationPreferences()
  const store = (changed: readonly Preference[]) => {
    // The whole list is sent: built from the defaults, it would delete all pins.
    if (stored) mutate({ projectId, items: changed })
    else void attempt(() => refetch({ throwOnError: true }))
  }
  const known: readonly RailItem[] = [
    ...projectNavigationItems(flags, t),
    ...usePinnedItems(projectId, items),
  ]
  const all = items.flatMap(preference => {
    const item = known.find(({ id }) => id === preference.id)
    return item ? [{ item, preference }] : []
  })
  const change = (id: string, changes: Partial<Pick<Preference, 'hidden' | 'iconName'>>) =>
    store(items.map(item => (item.id === id ? { ...item, ...changes } : item)))
  return {
    items,
    entries: all.filter(({ preference }) => !preference.hidden),
    hidden: all.filter(({ preference }) => preference.hidden),
    change,
    pin: (pin: Pin) => store([...items, pin]),
    /** A page can be brought back from the menu; a pin is simply made again. */
    remove: ({ id, kind }: Preference) =>
      kind === 'app' ? change(id, { hidden: true }) : store(items.filter(item => item.id !== id)),
    /** Hidden items keep their position in the list. */
    reorder: (ids: readonly string[]) => {
      const moved = ids.flatMap(id => items.find(item => item.id === id) ?? [])
      store(items.map(item => (ids.includes(item.id) ? moved.shift()! : item)))
    },
  }
}

/** Under the names that they have now, without those in the trash. */
function usePinnedItems(projectId: number, items: readonly Preference[]): readonly RailItem[] {
  const { t } = useTranslation()
  const pins = items.filter((item): item is Pin => item.kind !== 'app')
  const displays = useQueries({
    queries: pins.map(({ kind, entityId }) =>
      entityDisplayQueryOptions(projectId, { type: kind, id: entityId }),
    ),
  })
  return pins.flatMap(({ id, kind, entityId }, index) => {
    const display = displays[index]?.data
    if (!display || display.isInTrash) return []
    const isSegment = kind === 'segment'
    const untitled = t(isSegment ? 'navigation.untitledSegment' : 'navigation.untitledConcept')
    return {
      id,
      url: entityPath(kind, entityId),
      title: display.name || untitled,
      icon: isSegment ? File02Icon : CubeIcon,
    }
  })
}
