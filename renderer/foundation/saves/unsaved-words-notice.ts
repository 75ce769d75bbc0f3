import { toast } from '../kit/popups/toast'
import { translate } from '../texts/translate'
import { copyWords } from './copy-words'

/** Longer texts are cut off in the notice; "Copy" copies all of it. */
const LONGEST_SHOWN = 200

/** The texts of open notices. They are stored if the window closes before the writer has copied them. */
const notices = new Set<{ readonly words: string }>()

export const wordsInNotices = (): readonly string[] => [...notices].map(({ words }) => words)

/** Shows a notice with words that were typed into a form and not saved, so that the writer can copy them. */
export function offerUnsavedWords(words: string): void {
  if (!words) return
  const notice = { words }
  notices.add(notice)
  toast.warning(translate('editor.typedAhead.notTaken'), {
    description: words.length > LONGEST_SHOWN ? `${words.slice(0, LONGEST_SHOWN)}…` : words,
    persists: true,
    onClose: () => notices.delete(notice),
    action: {
      label: translate('editor.contextMenu.copy'),
      onClick: () => void copyWords(words).catch(() => offerUnsavedWords(words)),
    },
  })
}
