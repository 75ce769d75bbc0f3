/*
 * Describes the sections of the calendar editor as plain data, in two titled groups: the overview
 * alone, then the seven for the parts of a calendar. Each entry ties an id and a label to an icon
 * and the component to render, so code that walks the list needs no switch over ids. The type at
 * the end is derived from the list, so a new entry extends it by itself.
 */
import BarChartIcon from '@hugeicons/core-free-icons/BarChartIcon'
import Calendar01Icon from '@hugeicons/core-free-icons/Calendar01Icon'
import Calendar02Icon from '@hugeicons/core-free-icons/Calendar02Icon'
import Calendar03Icon from '@hugeicons/core-free-icons/Calendar03Icon'
import HourglassIcon from '@hugeicons/core-free-icons/HourglassIcon'
import Moon02Icon from '@hugeicons/core-free-icons/Moon02Icon'
import Orbit01Icon from '@hugeicons/core-free-icons/Orbit01Icon'
import SunCloud02Icon from '@hugeicons/core-free-icons/SunCloud02Icon'
import { DaysSection } from './sections/days-section'
import { ErasSection } from './sections/eras-section'
import { MonthsSection } from './sections/months-section'
import { MoonsSection } from './sections/moons-section'
import { OverviewSection } from './sections/overview-section'
import { SeasonsSection } from './sections/seasons-section'
import { TimeSection } from './sections/time-section'
import { WeekSection } from './sections/week-section'

/**
 * Titles and labels are text keys, still to be translated. Without the closing as const, ids and
 * keys would widen to string.
 */
export const SECTION_GROUPS = [
  {
    title: 'common.overview',
    sections: [
      { id: 'overview', label: 'common.overview', icon: BarChartIcon, Content: OverviewSection },
    ],
  },
  {
    title: 'timeSystem.editor.groups.calendar',
    sections: [
      { id: 'months', label: 'common.months', icon: Calendar03Icon, Content: MonthsSection },
      {
        id: 'week',
        label: 'timeSystem.editor.sections.week',
        icon: Calendar02Icon,
        Content: WeekSection,
      },
      { id: 'days', label: 'common.days', icon: Calendar01Icon, Content: DaysSection },
      { id: 'eras', label: 'common.eras', icon: Orbit01Icon, Content: ErasSection },
      {
        id: 'moons',
        label: 'timeSystem.editor.sections.moons',
        icon: Moon02Icon,
        Content: MoonsSection,
      },
      {
        id: 'seasons',
        label: 'common.shared.seasons',
        icon: SunCloud02Icon,
        Content: SeasonsSection,
      },
      { id: 'time', label: 'common.shared.time', icon: HourglassIcon, Content: TimeSection },
    ],
  },
] as const

/**
 * The first [number] takes any group, the second any section in it. The result is a union of the
 * eight entries, so its id is 'overview' | 'months' | 'week' and so on.
 */
export type EditorSection = (typeof SECTION_GROUPS)[number]['sections'][number]
