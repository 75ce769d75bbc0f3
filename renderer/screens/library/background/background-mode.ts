import type { OverviewBackground } from '@pages/foundation/data/library/library-decoration'
import { isLibraryBackgroundShown } from '@pages/foundation/preferences/library-preferences'

/** Until the writer chooses, an older on/off preference decides. */
export const resolveOverviewBackgroundMode = ({ mode }: OverviewBackground) =>
  mode ?? (isLibraryBackgroundShown ? 'mountains' : 'none')
