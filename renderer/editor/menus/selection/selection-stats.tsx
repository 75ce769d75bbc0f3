import { useSettledValue } from '@pages/foundation/data/use-settled-value'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import type { Selection } from '@tiptap/pm/state'
import { useEditorState } from '@tiptap/react'
import { useMemo } from 'react'
import { countTextBetween } from '../../extensions/text-stats'

/** Counting a whole chapter takes a moment; a selection that still grows is not counted at every step. */
const QUIET_MS = 150

/** How many words and characters are selected. */
export function SelectionStats({ editor }: { readonly editor: Editor }) {
  const { t } = useTranslation()
  const state = useEditorState({
    editor,
    selector: ({ editor }) => editor.state,
    // the default compares the two texts node by node
    equalityFn: Object.is,
  })
  const { doc, selection } = useSettledValue(state, QUIET_MS)
  const { words, characters } = useMemo(() => countSelected(doc, selection), [doc, selection])
  if (characters === 0) return null
  return (
    <span className="px-2 text-xs whitespace-nowrap text-muted-foreground tabular-nums">
      {t('common.count.words', { count: words })} ·{' '}
      {t('editor.selectionStats.characters', { count: characters })}
    </span>
  )
}

/** Each selected cell of a table is a range of its own. */
function countSelected(doc: Node, { ranges }: Selection) {
  const counts = ranges.map(({ $from, $to }) => countTextBetween(doc, $from.pos, $to.pos))
  return {
    words: counts.reduce((sum, { words }) => sum + words, 0),
    characters: counts.reduce((sum, { characters }) => sum + characters, 0),
  }
}
