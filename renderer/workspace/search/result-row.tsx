/*
 * Draws one search result as a menu entry: icon, name with the query's words marked, kind, time of
 * the last change and, below, the snippet. Whatever the result lacks is left out, and a missing
 * icon is replaced by one for its kind. Choosing the entry hands the whole result back to the
 * caller.
 */
import CubeIcon from '@hugeicons/core-free-icons/CubeIcon'
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import FloppyDiskIcon from '@hugeicons/core-free-icons/FloppyDiskIcon'
import { HugeiconsIcon } from '@hugeicons/react'
import { useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { formatRelativeTime } from '@pages/foundation/format/dates'
import { renderIconByName } from '@pages/foundation/icons/icon'
import { CommandMenuItem } from '@pages/foundation/kit/menus/command-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { highlightQueryMatches } from './highlight-query-matches'
import { SearchSnippet } from './search-snippet'
import type { GlobalSearchResult } from './use-global-search'

interface ResultRowProps {
  result: GlobalSearchResult
  query: string
  onSelect: (result: GlobalSearchResult) => void
}

export function ResultRow({ result, query, onSelect }: ResultRowProps) {
  const { t } = useTranslation()
  // The time counts in seconds and is multiplied by 1000 for the formatter; without one, no time
  // is shown.
  const { type, entity_id, name, icon, snippet, updated_at } = result
  // Decides both the fallback icon and the label. Every type other than a segment is shown as a
  // concept.
  const isSegment = type === 'segment'
  // Tells apart entries that share a name. It is not shown where the snippet begins with the same
  // words, which would then stand there twice.
  const hint = useNamesakeHints()(type, entity_id)
  // The value joins type and id, so a segment and a concept with the same number remain two
  // entries for the menu.
  return (
    <CommandMenuItem
      value={`${type}-${entity_id}`}
      className="search-result"
      onSelect={() => onSelect(result)}
    >
      {renderIconByName(icon, { size: 16, strokeWidth: 1.5 }) ?? (
        <HugeiconsIcon
          icon={isSegment ? File02Icon : CubeIcon}
          size={16}
          strokeWidth={1.5}
          aria-hidden="true"
        />
      )}
      <div className="min-w-0 flex-1">
        <div className="flex items-center gap-2">
          <span className="truncate font-semibold">{highlightQueryMatches(name, query)}</span>
          <span className="search-aside">{t(isSegment ? 'common.segment' : 'common.concept')}</span>
          {hint && !snippet.startsWith(hint) && (
            <span className="truncate text-xs text-muted-foreground">{hint}</span>
          )}
          {updated_at && (
            <time className="search-aside ms-auto">
              <HugeiconsIcon icon={FloppyDiskIcon} size={14} className="search-saved" />
              <span>{formatRelativeTime(updated_at * 1000)}</span>
            </time>
          )}
        </div>
        {snippet && <SearchSnippet snippet={snippet} className="search-text" />}
      </div>
    </CommandMenuItem>
  )
}
