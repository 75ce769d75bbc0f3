import FilterIcon from '@hugeicons/core-free-icons/FilterIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuCheckboxItem,
  DropdownMenuContent,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { GraphMention } from './build-graph'

export const THREAD_SOURCES = ['mentions', 'dialogue', 'suggestedConnections'] as const
export type ThreadSource = (typeof THREAD_SOURCES)[number]

/** Where a thread comes from; often from several analyses at once. */
export function sourcesOf({ dialogue, isSuggested, outgoing, incoming }: GraphMention) {
  const found = {
    mentions: outgoing + incoming > 0 || !(dialogue || isSuggested),
    dialogue: dialogue !== undefined,
    suggestedConnections: isSuggested === true,
  }
  return THREAD_SOURCES.filter(source => found[source])
}

type Props = {
  readonly mentions: readonly GraphMention[]
  readonly hidden: readonly ThreadSource[]
  readonly onChange: (hidden: readonly ThreadSource[]) => void
}

/** Chooses which threads the graph shows by where they come from; nothing to choose among less than two. */
export function ThreadSourcesMenu({ mentions, hidden, onChange }: Props) {
  const { t } = useTranslation()
  const available = new Set(mentions.flatMap(sourcesOf))
  if (available.size < 2) return null
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        render={
          <Button
            variant="ghost"
            size="iconXs"
            tooltip={t('relationships.graph.threadSources')}
            className={hidden.length > 0 ? 'text-primary-text' : ''}
          />
        }
      >
        <LineIcon icon={FilterIcon} size={14} />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        {THREAD_SOURCES.filter(source => available.has(source)).map(source => (
          <DropdownMenuCheckboxItem
            key={source}
            checked={!hidden.includes(source)}
            onCheckedChange={isShown =>
              onChange(isShown ? hidden.filter(other => other !== source) : [...hidden, source])
            }
          >
            {t(`relationships.graph.${source}`)}
          </DropdownMenuCheckboxItem>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
