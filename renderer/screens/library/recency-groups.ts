/*
 * Sorts projects into four groups by the calendar day of their last update, and gives components
 * these groups under translated names. The hook hands its projects to the plain function, then
 * walks the keys of one table, which sets both the names and the order shown.
 */
import type { PlainTextKey } from '@pages/foundation/texts/text-keys'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useMemo } from 'react'

type Dated = { readonly updated_at: Date | string | null }

const names = {
  today: 'overview.updatedToday',
  thisWeek: 'overview.updatedThisWeek',
  thisMonth: 'overview.updatedThisMonth',
  allTime: 'overview.updatedAllTime',
} as const satisfies Record<string, PlainTextKey>

type Recency = keyof typeof names

/**
 * NaN for null and for text that is no date. No comparison with NaN holds, so such a project fails
 * each limit below.
 */
const timeOf = ({ updated_at }: Dated) => new Date(updated_at ?? Number.NaN).getTime()

/** Groups by whole days of the calendar, newest first. What has no valid time belongs to all time. */
export function groupProjectsByRecency<Project extends Dated>(
  projects: readonly Project[],
  now = new Date(),
): Record<Recency, Project[]> {
  // Local midnight. A day below 1 runs back into the month before: on 5 March 2026, `dayStart(6)`
  // is 27 February.
  const dayStart = (daysAgo: number) =>
    new Date(now.getFullYear(), now.getMonth(), now.getDate() - daysAgo).getTime()
  // The latest start comes first, because `find` stops at the first limit that a project reaches.
  const limits: readonly (readonly [Recency, number])[] = [
    ['today', dayStart(0)],
    ['thisWeek', dayStart(6)],
    ['thisMonth', dayStart(29)],
  ]
  const groups: Record<Recency, Project[]> = { today: [], thisWeek: [], thisMonth: [], allTime: [] }
  // Without `|| 0`, a NaN difference would count as equal and leave the order unreliable.
  const newestFirst = projects.toSorted((a, b) => (timeOf(b) || 0) - (timeOf(a) || 0))
  for (const project of newestFirst) {
    const found = limits.find(([, start]) => timeOf(project) >= start)
    groups[found?.[0] ?? 'allTime'].push(project)
  }
  return groups
}

export type RecencyGroup<Project> = {
  readonly name: string
  readonly projects: readonly Project[]
}

/** The four groups with their names, in the order in which they are shown. */
export function useProjectRecencyGroups<Project extends Dated>(
  projects: readonly Project[] | undefined,
): readonly RecencyGroup<Project>[] {
  const { t } = useTranslation()
  return useMemo(() => {
    const groups = groupProjectsByRecency(projects ?? [])
    return (Object.keys(names) as Recency[]).map(recency => ({
      name: t(names[recency]),
      projects: groups[recency],
    }))
  }, [projects, t])
}
