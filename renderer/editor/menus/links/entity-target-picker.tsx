import CubeIcon from '@hugeicons/core-free-icons/CubeIcon'
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import { useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { renderIconByName } from '@pages/foundation/icons/icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  CommandMenu,
  CommandMenuEmpty,
  CommandMenuGroup,
  CommandMenuInput,
  CommandMenuItem,
  CommandMenuList,
  useMarkedRow,
} from '@pages/foundation/kit/menus/command-menu'
import { TypeForMore } from '@pages/foundation/kit/menus/type-for-more'
import { NameHint } from '@pages/foundation/kit/name-hint'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { type EntityTarget, nameOfTarget, useEntityLinkTargets } from './entity-targets'
import { keepKeysUnlessEscape } from './external-link-form'

type EntityTargetPickerProps = {
  readonly projectId: number | null
  readonly onPick: (target: EntityTarget) => void
  readonly onCancel: () => void
}

/** Finds the concept or segment that a link is to lead to. */
export function EntityTargetPicker({ projectId, onPick, onCancel }: EntityTargetPickerProps) {
  const { t } = useTranslation()
  const [text, setText] = useState('')
  const { kinds, isPending, isOutdated, isError } = useEntityLinkTargets(projectId, text)
  const marked = useMarkedRow(kinds.flatMap(({ shown }) => shown).map(keyOf), isOutdated)
  const placeholder = t('editor.createMenu.searchConceptsOrSegments')
  return (
    <CommandMenu
      shouldFilter={false}
      {...marked}
      label={placeholder}
      className="w-72"
      onKeyDown={keepKeysUnlessEscape(onCancel)}
    >
      <CommandMenuInput autoFocus value={text} placeholder={placeholder} onValueChange={setText} />
      <CommandMenuList>
        {!isPending && (
          <CommandMenuEmpty>
            {t(isError ? 'palette.failed' : 'editor.createMenu.couldNotFindAnything')}
          </CommandMenuEmpty>
        )}
        {kinds.map(({ type, ...found }) => (
          <Targets key={type} heading={t(`common.${type}s`)} found={found} onPick={onPick} />
        ))}
      </CommandMenuList>
    </CommandMenu>
  )
}

const keyOf = ({ type, id }: EntityTarget) => `${type}-${id}`

type TargetsProps = Pick<EntityTargetPickerProps, 'onPick'> & {
  readonly heading: string
  readonly found: { readonly shown: readonly EntityTarget[]; readonly total: number }
}

function Targets({ heading, found, onPick }: TargetsProps) {
  const hintOf = useNamesakeHints()
  if (found.shown.length === 0) return null
  return (
    <CommandMenuGroup heading={heading}>
      {found.shown.map(target => (
        <CommandMenuItem
          key={keyOf(target)}
          value={keyOf(target)}
          // the last one also scrolls to the line below it
          className="has-[+p]:scroll-mb-11"
          onSelect={() => onPick(target)}
        >
          {renderIconByName(target.icon, { size: 16, strokeWidth: 1.5 }) ?? (
            <LineIcon icon={target.type === 'concept' ? CubeIcon : File02Icon} />
          )}
          <span className="min-w-0 flex-1 truncate">{nameOfTarget(target)}</span>
          <NameHint text={hintOf(target.type, target.id) || target.typeName} />
        </CommandMenuItem>
      ))}
      <TypeForMore found={found} />
    </CommandMenuGroup>
  )
}
