import { storedAtom } from '@pages/foundation/preferences/stored-atom'
import { translate } from '@pages/foundation/texts/translate'
import { atom } from 'jotai'
import { openProjectUuidAtom } from '../open-project'
import { normalizeTabs } from './normalize-tabs'
import type { WorkspaceTab } from './workspace-tab'

type TabList = readonly WorkspaceTab[]

const listAtoms = new Map<string, ReturnType<typeof storedAtom<TabList>>>()

function tabListAtom(projectUuid: string) {
  const known = listAtoms.get(projectUuid)
  if (known) return known
  const created = storedAtom<TabList>(`workspaceTabs:${projectUuid}`, [])
  listAtoms.set(projectUuid, created)
  return created
}

/** Tabs while no project is open, such as the settings. They are not stored. */
const looseTabsAtom = atom<TabList>([])

const storedTabsAtom = atom(get => {
  const projectUuid = get(openProjectUuidAtom)
  return projectUuid ? tabListAtom(projectUuid) : looseTabsAtom
})

const usableTabsAtom = atom(
  get => normalizeTabs(get(get(storedTabsAtom)), translate('common.dashboard')).tabs,
)

/** The tabs of the open project, normalized. Writing stores them. */
export const workspaceTabsAtom = atom(
  get => get(usableTabsAtom),
  (get, set, change: (tabs: TabList) => TabList) => {
    const before = get(usableTabsAtom)
    const after = change(before)
    if (after !== before) set(get(storedTabsAtom), after)
  },
)

export const activeTabAtom = atom(get => get(workspaceTabsAtom).find(({ active }) => active))
