import {
  globalSelectedThemeAtom,
  globalThemeAppearanceAtom,
} from '@pages/foundation/preferences/interface-preferences'
import { normalizeAppearanceSelection } from '@themes/theme/appearance'
import { useAtomValue } from 'jotai'

/** The writer's choice of theme for the whole program, or what the program comes with. */
export const useAppearanceSelection = () =>
  normalizeAppearanceSelection(
    useAtomValue(globalThemeAppearanceAtom),
    useAtomValue(globalSelectedThemeAtom),
  )
