import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import { NewProjectMenu } from './new-project-menu'

/** An empty place in the library that becomes a book. */
export function NewStoryCard() {
  const { t } = useTranslation()
  return (
    <NewProjectMenu
      align="center"
      trigger={isCreating => (
        <button type="button" className="new-story-card" aria-busy={isCreating}>
          <Glyph name="plus" size={24} />
          {t('overview.library.newStory')}
        </button>
      )}
    />
  )
}
