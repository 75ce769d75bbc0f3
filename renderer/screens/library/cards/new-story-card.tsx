import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useCreateProject } from '../actions/use-create-project'

/** An empty place on the shelf that becomes a book when it is pressed. */
export function NewStoryCard() {
  const { t } = useTranslation()
  const { mutate, isPending } = useCreateProject()
  return (
    <button
      type="button"
      className="new-story-card"
      disabled={isPending}
      aria-busy={isPending}
      onClick={() => mutate(null)}
    >
      <Glyph name="plus" size={24} />
      {t('overview.library.newStory')}
    </button>
  )
}
