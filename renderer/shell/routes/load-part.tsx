import { type ComponentType, lazy } from 'react'

/*
 * Where the shell looks for the parts of the window that others build. Each loads when it is first
 * shown:
 *
 *   renderer/screens/AREA/AREA-screen.tsx             the screens, see `page-table.tsx`
 *   renderer/screens/library/no-project-landing.tsx   NoProjectLanding
 *   renderer/screens/tutorial/tutorial-screen.tsx     TutorialScreen, given `onComplete`
 *   renderer/sidebar/sidebar.tsx                      Sidebar: the rail with the panel beside it
 *   renderer/shell/palette/global-search-palette.tsx  GlobalSearchPalette
 */
const files = import.meta.glob<Readonly<Record<string, unknown>>>([
  '../../screens/*/*-screen.tsx',
  '../../screens/library/no-project-landing.tsx',
  '../../sidebar/sidebar.tsx',
  '../palette/global-search-palette.tsx',
])

/** A part of the window by its file below `renderer`; `Absent` stands there until it exists. */
export const loadPart = <Props,>(file: string, name: string, Absent: ComponentType = () => null) =>
  lazy(async () => {
    const path = file.startsWith('shell/') ? file.replace('shell/', '../') : `../../${file}`
    const loaded = await files[path]?.()
    return { default: (loaded?.[name] ?? Absent) as ComponentType<Props> }
  })
