import { chronologyTexts } from './chronology'
import { commonTexts } from './common'
import { conceptsTexts } from './concepts'
import { dashboardTexts } from './dashboard'
import { editorTexts } from './editor'
import { galleryTexts } from './gallery'
import { kanbanTexts } from './kanban'
import { manuscriptTexts } from './manuscript'
import { mapTexts } from './map'
import { mapToolTexts } from './map-tools'
import { navigationTexts } from './navigation'
import { notesTexts } from './notes'
import { onboardingTexts } from './onboarding'
import { removalTexts } from './removal'
import { searchTexts } from './search'
import { settingsTexts } from './settings'
import { systemDialogTexts } from './system-dialogs'
import { uiTexts } from './ui'
import { wordUsageTexts } from './word-usage'

/** Every English text of the pages. */
export const englishTexts = {
  ...commonTexts,
  ...navigationTexts,
  ...dashboardTexts,
  ...galleryTexts,
  ...kanbanTexts,
  ...notesTexts,
  ...onboardingTexts,
  ...removalTexts,
  ...searchTexts,
  ...uiTexts,
  ...wordUsageTexts,
  ...settingsTexts,
  ...editorTexts,
  ...conceptsTexts,
  ...chronologyTexts,
  ...mapTexts,
  ...mapToolTexts,
  ...manuscriptTexts,
} as const

export type EnglishTexts = typeof englishTexts

/**
 * What a language pack may translate. Packs are checked against its keys and the names in its double
 * braces, so renaming either one turns away the packs that writers have installed.
 */
export const translatableTexts = { ...englishTexts, systemDialogs: systemDialogTexts } as const
