import { IconListItem } from '@pages/foundation/icons/icon-list-item'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { useTranslation } from '@pages/foundation/texts/translate'
import { groupPairs } from '@shared/utils/group-pairs'
import type { Editor } from '@tiptap/core'
import { useId, useMemo, useState } from 'react'
import { TypedPopover } from '../typed-popover'
import { type TypedCommand, takesRow, useActiveDescendant, useMenuKeys } from '../typed-session'
import { closeSlashMenu } from './slash-command'
import {
  buildSlashItems,
  findSlashItems,
  type SlashItem,
  type SlashPanel,
  slashAction,
} from './slash-items'
import { SlashSubmenu } from './slash-submenu'

type SlashMenuProps = { readonly editor: Editor; readonly projectId: number | null }

/** The commands that can be typed into the text. */
export function SlashMenu({ editor, projectId }: SlashMenuProps) {
  const { t } = useTranslation()
  return (
    <TypedPopover
      editor={editor}
      session={editor.storage.slashCommand}
      label={t('editor.slash.insert')}
      className="w-56"
      onOpenChange={(_, { reason }) => reason !== 'focus-out' && closeSlashMenu(editor)}
    >
      {/* a new query resets the menu */}
      {typed => <CommandList key={typed.query} {...{ editor, projectId, typed }} />}
    </TypedPopover>
  )
}

const groupTexts = {
  basic: 'editor.slash.basic',
  insert: 'editor.slash.insert',
  upload: 'common.shared.upload',
} as const

type CommandListProps = SlashMenuProps & { readonly typed: TypedCommand }

function CommandList({ editor, projectId, typed }: CommandListProps) {
  const { t } = useTranslation()
  const listId = useId()
  const [activeIndex, setActiveIndex] = useState(0)
  const [panel, setPanel] = useState<SlashPanel | null>(null)
  // the menu may open under a resting pointer, which must not select a row
  const [isPointedAt, setPointedAt] = useState(false)
  const groups = useMemo(() => {
    const found = findSlashItems(buildSlashItems(t), typed.query)
    // the group of the closest command comes first, as Enter takes that one
    return [...groupPairs(found.map(item => [item.group, item]))]
  }, [t, typed.query])
  const items = groups.flatMap(([, items]) => items)
  const active = items[activeIndex]
  const idOf = ({ id }: SlashItem) => `${listId}-${id}`

  const choose = (item: SlashItem) => {
    setActiveIndex(items.indexOf(item))
    if (item.opens) setPanel(item.opens)
    else item.change?.(slashAction(editor, typed.range), editor).run()
  }
  const onKeyDown = (event: KeyboardEvent) => {
    if (!active) return false
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    if (step) setActiveIndex((activeIndex + step + items.length) % items.length)
    else if (takesRow(event) || (event.key === 'ArrowRight' && active.opens)) choose(active)
    else return false
    return true
  }
  useMenuKeys(editor.storage.slashCommand, onKeyDown)
  useActiveDescendant(editor, listId, active && idOf(active))

  if (items.length === 0)
    return <p className="px-2 py-1 text-muted-foreground">{t('editor.slash.noResults')}</p>
  return (
    <>
      <div
        id={listId}
        role="listbox"
        aria-label={t('editor.slash.insert')}
        onPointerMove={() => setPointedAt(true)}
      >
        {groups.map(([group, ofGroup]) => (
          // biome-ignore lint/a11y/useSemanticElements: options may not stand in a fieldset
          <div key={group} role="group" aria-label={t(groupTexts[group])}>
            <p className="menu-label" aria-hidden="true">
              {t(groupTexts[group])}
            </p>
            {ofGroup.map(item => (
              <IconListItem
                key={item.id}
                id={idOf(item)}
                role="option"
                tabIndex={-1}
                aria-selected={item === active}
                active={item === active}
                icon={<LineIcon icon={item.icon} />}
                withChevron={item.opens !== undefined}
                tooltip={isPointedAt && !panel ? item.description : undefined}
                className="scroll-mt-7 scroll-mb-1"
                // while a panel is open, its row stays selected
                onPointerMove={() => panel ?? setActiveIndex(items.indexOf(item))}
                onClick={() => choose(item)}
              >
                {item.title}
              </IconListItem>
            ))}
          </div>
        ))}
      </div>
      {panel && active && (
        <SlashSubmenu
          editor={editor}
          projectId={projectId}
          panel={panel}
          rowId={idOf(active)}
          onBack={() => {
            editor.view.focus()
            setPanel(null)
          }}
        />
      )}
    </>
  )
}
