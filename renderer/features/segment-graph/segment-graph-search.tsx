import { Glyph } from '@pages/foundation/kit/glyph'
import {
  InputGroup,
  InputGroupAddon,
  InputGroupClear,
  InputGroupInput,
} from '@pages/foundation/kit/input-group'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useEffect, useRef, useState } from 'react'
import { countMatches, type FolderNode } from './layout/outline-tree'

const TYPING_PAUSE_MS = 300

type SearchProps = {
  readonly root: FolderNode
  readonly searchQuery: string
  readonly onSearchQueryChange: (text: string) => void
}

export function SegmentGraphSearch({ root, searchQuery, onSearchQueryChange }: SearchProps) {
  const { t } = useTranslation()
  const [text, setText] = useState(searchQuery)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])

  const change = (next: string) => {
    setText(next)
    clearTimeout(timer.current)
    if (next === '') onSearchQueryChange('')
    else timer.current = setTimeout(onSearchQueryChange, TYPING_PAUSE_MS, next)
  }
  return (
    <InputGroup className="h-7 w-60 min-w-24 shrink @max-[40rem]/topbar:w-32 border-transparent bg-muted">
      <InputGroupInput
        value={text}
        placeholder={t('segmentGraph.searchPlaceholder')}
        aria-label={t('segmentGraph.search')}
        onChange={event => change(event.target.value)}
      />
      <InputGroupAddon>
        <Glyph name="search" />
      </InputGroupAddon>
      {text.trim() && (
        <InputGroupAddon align="inline-end">
          <output className="text-xs tabular-nums">{countMatches(root, searchQuery)}</output>
          <InputGroupClear label={t('segmentGraph.clearSearch')} onClear={() => change('')} />
        </InputGroupAddon>
      )}
    </InputGroup>
  )
}
