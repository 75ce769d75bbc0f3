import { formatShiftShortcut, formatShortcut } from '@pages/foundation/format/shortcuts'
import { Glyph } from '@pages/foundation/kit/glyph'
import { ContextMenuShortcut } from '@pages/foundation/kit/menus/context-menu'
import { DropdownMenuItem, DropdownMenuSeparator } from '@pages/foundation/kit/menus/dropdown-menu'
import { toast } from '@pages/foundation/kit/popups/toast'
import type { PlainTextKey } from '@pages/foundation/texts/text-keys'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { isCaretBelowTitle } from '../../extensions/title/title-block'
import { undoFromOutside } from '../../host/editor-handle'
import type { EditorMenuProps } from '../../host/editor-props'
import { pasteInto } from '../../host/keys'
import { clearFormatting, hasClearableMarks } from '../../toolbar/clearable-marks'
import { isCode } from '../../toolbar/is-code'

const MARKS = ['bold', 'italic', 'underline'] as const

type Props = Pick<EditorMenuProps, 'editor' | 'onSplitAtCaret'>

export function EditingItems({ editor, onSplitAtCaret }: Props) {
  const { t } = useTranslation()
  const { isEditable, view } = editor
  const hasSelection = !editor.state.selection.empty
  const item = (text: PlainTextKey, keys: string, isEnabled: boolean, run: () => unknown) => (
    <DropdownMenuItem
      key={text}
      disabled={!isEnabled}
      onClick={() => {
        view.focus()
        run()
      }}
    >
      {t(text)}
      {MARKS.some(mark => text.endsWith(mark) && editor.isActive(mark)) && <Glyph name="check" />}
      {keys && <ContextMenuShortcut>{keys}</ContextMenuShortcut>}
    </DropdownMenuItem>
  )
  const paste = () =>
    pasteClipboard(editor).catch(error => {
      console.error('Error reading clipboard text:', error)
      toast.error(t('editor.contextMenu.pasteFailed', { keys: formatShortcut('V') }))
    })
  return (
    <>
      {item(
        'editor.contextMenu.undo',
        formatShortcut('Z'),
        isEditable && editor.can().undo(),
        undoFromOutside(editor).undo,
      )}
      {item(
        'editor.contextMenu.redo',
        formatShiftShortcut('Z'),
        isEditable && editor.can().redo(),
        () => editor.commands.redo(),
      )}
      <DropdownMenuSeparator />
      {item('editor.contextMenu.cut', formatShortcut('X'), isEditable && hasSelection, () =>
        document.execCommand('cut'),
      )}
      {item('editor.contextMenu.copy', formatShortcut('C'), hasSelection, () =>
        document.execCommand('copy'),
      )}
      {item('editor.contextMenu.paste', formatShortcut('V'), isEditable, paste)}
      <DropdownMenuSeparator />
      {MARKS.map(mark =>
        item(
          `tooltips.editor.${mark}`,
          formatShortcut(mark[0]!.toUpperCase()),
          isEditable && !isCode(editor),
          () => editor.commands.toggleMark(mark),
        ),
      )}
      {item('tooltips.editor.clearFormatting', '', isEditable && hasClearableMarks(editor), () =>
        clearFormatting(editor.chain()).run(),
      )}
      <DropdownMenuSeparator />
      {item('editor.contextMenu.selectAll', formatShortcut('A'), true, () =>
        editor.commands.selectAll(),
      )}
      {onSplitAtCaret &&
        item('editor.createMenu.splitAtCaret', '', isCaretBelowTitle(editor.state), onSplitAtCaret)}
    </>
  )
}

/** Does what the keys do: text keeps its italics and mentions, a picture comes as a file, and code stays plain. */
async function pasteClipboard(editor: Editor) {
  const [item] = await navigator.clipboard.read()
  const clipboardData = new DataTransfer()
  for (const type of item?.types ?? []) {
    const content = await item!.getType(type)
    if (type.startsWith('text/')) clipboardData.setData(type, await content.text())
    else clipboardData.items.add(new File([content], '', { type }))
  }
  if (editor.isDestroyed) return
  // Shift+F10 was released in the menu: ProseMirror takes Shift for held, and would paste plain text.
  // @workaround prosemirror-view 1.44.4
  editor.view.dom.dispatchEvent(new KeyboardEvent('keyup', { keyCode: 16 }))
  pasteInto(editor, clipboardData)
}
