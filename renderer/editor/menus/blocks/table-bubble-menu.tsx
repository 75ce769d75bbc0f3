import BorderAll01Icon from '@hugeicons/core-free-icons/BorderAll01Icon'
import BorderFullIcon from '@hugeicons/core-free-icons/BorderFullIcon'
import BorderHorizontalIcon from '@hugeicons/core-free-icons/BorderHorizontalIcon'
import BorderInnerIcon from '@hugeicons/core-free-icons/BorderInnerIcon'
import BorderNone01Icon from '@hugeicons/core-free-icons/BorderNone01Icon'
import BorderVerticalIcon from '@hugeicons/core-free-icons/BorderVerticalIcon'
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import DeleteColumnIcon from '@hugeicons/core-free-icons/DeleteColumnIcon'
import DeleteRowIcon from '@hugeicons/core-free-icons/DeleteRowIcon'
import InsertColumnLeftIcon from '@hugeicons/core-free-icons/InsertColumnLeftIcon'
import InsertColumnRightIcon from '@hugeicons/core-free-icons/InsertColumnRightIcon'
import InsertRowDownIcon from '@hugeicons/core-free-icons/InsertRowDownIcon'
import InsertRowUpIcon from '@hugeicons/core-free-icons/InsertRowUpIcon'
import PaintBucketIcon from '@hugeicons/core-free-icons/PaintBucketIcon'
import TableCellsMergeIcon from '@hugeicons/core-free-icons/TableCellsMergeIcon'
import TableCellsSplitIcon from '@hugeicons/core-free-icons/TableCellsSplitIcon'
import { DropdownMenu, DropdownMenuTrigger } from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { Fragment } from 'react'
import { ChoiceMenuContent } from '../../toolbar/choice-menu'
import { EditorToolbar, ToolbarButton, ToolbarLine } from '../../toolbar/editor-toolbar'
import { menuAction } from '../../toolbar/menu-action'
import { BubbleMenuHost } from '../bubble-menu-host'
import { BlockColorPicker } from './block-color-picker'
import { attributesAt, changeBlock, enclosingBlockPlace, rectOfBlock } from './block-place'

const tablePlace = enclosingBlockPlace('table')
const cellPlace = enclosingBlockPlace('tableCell')
const headerPlace = enclosingBlockPlace('tableHeader')

/** The rows, columns, cells and lines of a table. */
export const TableBubbleMenu = ({ editor }: { readonly editor: Editor }) => (
  <BubbleMenuHost editor={editor} getPlace={tablePlace} getRect={rectOfBlock}>
    <TableControls editor={editor} />
  </BubbleMenuHost>
)

const groups = [
  [
    ['addColumnBefore', 'tooltips.table.addColumnBefore', InsertColumnLeftIcon],
    ['addColumnAfter', 'tooltips.table.addColumnAfter', InsertColumnRightIcon],
    ['deleteColumn', 'tooltips.table.deleteColumn', DeleteColumnIcon],
  ],
  [
    ['addRowBefore', 'tooltips.table.addRowAbove', InsertRowUpIcon],
    ['addRowAfter', 'tooltips.table.addRowBelow', InsertRowDownIcon],
    ['deleteRow', 'tooltips.table.deleteRow', DeleteRowIcon],
  ],
  [
    ['mergeCells', 'tooltips.table.mergeCells', TableCellsMergeIcon],
    ['splitCell', 'tooltips.table.splitCells', TableCellsSplitIcon],
  ],
] as const

const commandNames = groups.flat().map(([command]) => command)

const borderModes = [
  { value: 'all', icon: BorderAll01Icon },
  { value: 'none', icon: BorderNone01Icon },
  { value: 'outer', icon: BorderFullIcon },
  { value: 'inner', icon: BorderInnerIcon },
  { value: 'horizontal', icon: BorderHorizontalIcon },
  { value: 'vertical', icon: BorderVerticalIcon },
] as const

function TableControls({ editor }: { readonly editor: Editor }) {
  const { t } = useTranslation()
  const { available, borderMode, cellBackground } = useEditorState({
    editor,
    selector: ({ editor }) => {
      const can = editor.can()
      const { state } = editor
      return {
        available: commandNames.filter(command => can[command]()),
        borderMode: attributesAt(editor, tablePlace(state)).borderMode ?? 'all',
        cellBackground:
          attributesAt(editor, cellPlace(state)).cellBackground ??
          attributesAt(editor, headerPlace(state)).cellBackground ??
          null,
      }
    },
  })
  return (
    <EditorToolbar editor={editor} label={t('editor.table.name')}>
      {groups.map(group => (
        <Fragment key={group[0][0]}>
          {group.map(([command, text, icon]) => (
            <ToolbarButton
              key={command}
              icon={icon}
              tooltip={t(text)}
              className={command.startsWith('delete') ? 'text-destructive' : undefined}
              disabled={!available.includes(command)}
              onClick={() => menuAction(editor)[command]().run()}
            />
          ))}
          <ToolbarLine />
        </Fragment>
      ))}
      <BlockColorPicker
        name={t('tooltips.table.cellBackgroundColor')}
        icon={PaintBucketIcon}
        value={cellBackground}
        onChange={color => menuAction(editor).setCellAttribute('cellBackground', color).run()}
      />
      <DropdownMenu modal={false}>
        <ToolbarButton
          opens={DropdownMenuTrigger}
          icon={BorderAll01Icon}
          tooltip={t('tooltips.table.tableBorders')}
        />
        <ChoiceMenuContent
          editor={editor}
          choices={borderModes.map(mode => ({
            ...mode,
            label: t(`editor.table.borders.${mode.value}`),
          }))}
          current={borderMode}
          onChoose={mode => changeBlock(editor, tablePlace(editor.state), { borderMode: mode })}
        />
      </DropdownMenu>
      <ToolbarLine />
      <ToolbarButton
        icon={Delete02Icon}
        tooltip={t('tooltips.table.deleteTable')}
        className="text-destructive"
        onClick={() => menuAction(editor).deleteTable().run()}
      />
    </EditorToolbar>
  )
}
