/*
 * Finds out where a font choice is read and stored. The kind selects an atom for the global choice
 * and a field for the project's own, and the project's override flag decides which of the two the
 * returned pair works on.
 */
import { useProjects, useUpdateProject } from '@pages/foundation/data/projects/projects'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import {
  globalSelectedFontAtom,
  globalSelectedTitleFontAtom,
} from '@pages/foundation/preferences/interface-preferences'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { useAtom } from 'jotai'

const fonts = {
  interface: { atom: globalSelectedFontAtom, field: 'appearance_font' },
  title: { atom: globalSelectedTitleFontAtom, field: 'appearance_title_font' },
} as const

/** The font in use and its change: for the open project alone where it has an appearance of its own. */
export function useFontChoice(kind: keyof typeof fonts): [string, (fontId: string) => void] {
  const { atom, field } = fonts[kind]
  const [globalFont, setGlobalFont] = useAtom(atom)
  const project = useProjects(useOpenProjectId()).data?.projects
  const { mutate: updateProject } = useUpdateProject()
  // Also taken while no project is open or loaded. The hooks stand above this return because React
  // needs the same calls in each render.
  if (project?.appearance_override_enabled !== 1) return [globalFont, setGlobalFont]
  return [
    project[field] ?? globalFont,
    fontId => updateProject({ id: project.id, [field]: fontId }, { onError: reportFailure }),
  ]
}
