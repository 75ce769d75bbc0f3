/*
 * Search field of the graph, with a count of the matches. The typed text is kept locally and
 * passed on after a pause in typing, while Enter passes it on at once or steps to the next match.
 * The count uses the search that was passed on, so it follows the typing with a delay.
 */
import {
  InputGroup,
  InputGroupAddon,
  InputGroupClear,
  InputGroupInput,
} from '@pages/foundation/kit/fields/input-group'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useEffect, useRef, useState } from 'react'
import { type FolderNode, findMatches, type GraphSearch, NO_SEARCH } from './layout/outline-tree'

const TYPING_PAUSE_MS = 300

type SearchProps = {
  readonly root: FolderNode
  readonly search: GraphSearch
  readonly onSearch: (search: GraphSearch) => void
}

export function SegmentGraphSearch({ root, search, onSearch }: SearchProps) {
  const { t } = useTranslation()
  const [text, setText] = useState(search.text)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  // Drops a pending search when the field unmounts, so `onSearch` is not called afterwards.
  useEffect(() => () => clearTimeout(timer.current), [])

  const change = (next: string) => {
    setText(next)
    clearTimeout(timer.current)
    // Clearing takes effect without the pause, and the timer stopped above cannot bring the old
    // text back.
    if (next === '') onSearch(NO_SEARCH)
    else timer.current = setTimeout(onSearch, TYPING_PAUSE_MS, { text: next, step: 0 })
  }
  const goOn = () => {
    // Otherwise the pending timer would fire later and set the step back to 0.
    clearTimeout(timer.current)
    // Enter on new text starts at step 0; pressed again on the same text it gives 1, then 2. The
    // step is not limited to the number of matches here.
    onSearch({ text, step: text === search.text ? search.step + 1 : 0 })
  }
  return (
    <InputGroup className="h-7 w-60 min-w-24 shrink @max-[40rem]/topbar:w-32 border-transparent bg-muted">
      <InputGroupInput
        value={text}
        placeholder={t('segmentGraph.searchPlaceholder')}
        aria-label={t('segmentGraph.search')}
        onChange={event => change(event.target.value)}
        onKeyDown={event => event.key === 'Enter' && !event.nativeEvent.isComposing && goOn()}
      />
      <InputGroupAddon>
        <Glyph name="search" />
      </InputGroupAddon>
      {text.trim() && (
        <InputGroupAddon align="inline-end">
          <output className="text-xs tabular-nums">{findMatches(root, search.text).length}</output>
          <InputGroupClear label={t('segmentGraph.clearSearch')} onClear={() => change('')} />
        </InputGroupAddon>
      )}
    </InputGroup>
  )
}
