import { translate } from '@pages/foundation/texts/translate'
import { atom } from 'jotai'
import { bookAtom } from '../book-atom'
import { normalizeTabs } from './normalize-tabs'
import type { WorkspaceTab } from './workspace-tab'

type TabList = readonly WorkspaceTab[]

/** Those of the settings, while no project is open, are not stored. */
const storedTabsAtom = bookAtom<TabList>('workspaceTabs', [])

const usableTabsAtom = atom(
  get => normalizeTabs(get(storedTabsAtom), translate('common.dashboard')).tabs,
)

/** The tabs of the open project, normalized. Writing stores them. */
export const workspaceTabsAtom = atom(
  get => get(usableTabsAtom),
  (get, set, change: (tabs: TabList) => TabList) => {
    const before = get(usableTabsAtom)
    const after = change(before)
    if (after !== before) set(storedTabsAtom, after)
  },
)

export const activeTabAtom = atom(get => get(workspaceTabsAtom).find(({ active }) => active))
