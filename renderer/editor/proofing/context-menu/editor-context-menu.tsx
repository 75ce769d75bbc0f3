import { ContextMenuShortcut } from '@pages/foundation/kit/menus/context-menu'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuSeparator,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { TextSelection } from '@tiptap/pm/state'
import { type ComponentProps, useEffect } from 'react'
import type { EditorMenuProps } from '../../host/editor-props'
import { caretAnchor } from '../caret-anchor'
import { findGrammarIssueAt } from '../grammar/grammar-check'
import { findMisspelledWordAt } from '../spelling/misspelled-words'
import { useUntilEdit } from '../use-until-edit'
import { EditingItems } from './editing-items'
import { SpellingItems } from './spelling-items'

type Place = {
  readonly position: number
  readonly anchor: ComponentProps<typeof DropdownMenuContent>['anchor']
}

type Props = Pick<EditorMenuProps, 'editor' | 'onSplitAtCaret'> & {
  readonly isSpellingOn: boolean
  readonly onReviewGrammar: (position: number) => void
}

/** The menu of a right click in the text: grammar, spelling, then the editing commands. */
export function EditorContextMenu({
  editor,
  isSpellingOn,
  onReviewGrammar,
  onSplitAtCaret,
}: Props) {
  const { t } = useTranslation()
  const [place, setPlace] = useUntilEdit<Place>(editor)
  useEffect(() => {
    const text = editor.view.dom
    const open = (event: MouseEvent) => {
      event.preventDefault()
      // the card around a note's editor has its own context menu
      event.stopPropagation()
      const place = placeOf(editor, event)
      moveCaretTo(editor, place.position)
      setPlace(place)
    }
    text.addEventListener('contextmenu', open)
    return () => text.removeEventListener('contextmenu', open)
  }, [editor, setPlace])
  if (!place) return null

  const { position, anchor } = place
  const issue = findGrammarIssueAt(editor, position)
  const misspelled = isSpellingOn ? findMisspelledWordAt(editor.state.doc, position) : null
  const close = () => {
    setPlace(null)
    editor.view.focus()
  }
  return (
    <DropdownMenu open onOpenChange={isOpen => isOpen || close()}>
      <DropdownMenuContent anchor={anchor} className="w-auto min-w-52 max-w-80">
        {issue && (
          <>
            <DropdownMenuLabel>{issue.message}</DropdownMenuLabel>
            <DropdownMenuItem
              onClick={() => requestAnimationFrame(() => onReviewGrammar(position))}
            >
              {t('editor.harper.review')}
              <ContextMenuShortcut>Alt F10</ContextMenuShortcut>
            </DropdownMenuItem>
            <DropdownMenuSeparator />
          </>
        )}
        {misspelled && <SpellingItems editor={editor} target={misspelled} />}
        <EditingItems editor={editor} onSplitAtCaret={onSplitAtCaret} />
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

/** At the pointer, or at the caret when the menu key was pressed. */
function placeOf(editor: Editor, { button, ctrlKey, clientX, clientY }: MouseEvent): Place {
  const isByPointer = button === 2 || ctrlKey
  const { from } = editor.state.selection
  if (!isByPointer) return { position: from, anchor: caretAnchor(editor, from) }
  return {
    position: editor.view.posAtCoords({ left: clientX, top: clientY })?.pos ?? from,
    anchor: { getBoundingClientRect: () => new DOMRect(clientX, clientY, 1, 1) },
  }
}

/**
 * Moves the caret to a right click. The browser does so too, but the menu takes the focus before ProseMirror reads
 * the selection. A selection at that place is kept. For clicks beside a line or between paragraphs this uses the
 * browser's caret, since ProseMirror returns a position outside the text.
 */
function moveCaretTo({ view }: Editor, clicked: number): void {
  const { doc, selection, tr } = view.state
  const isSelected = clicked >= selection.from && clicked <= selection.to
  const caret = getSelection()
  if (isSelected || !caret?.anchorNode || !view.dom.contains(caret.anchorNode)) return
  const position = view.posAtDOM(caret.anchorNode, caret.anchorOffset)
  if (!doc.resolve(position).parent.isTextblock) return
  view.dispatch(tr.setSelection(TextSelection.create(doc, position)))
}
