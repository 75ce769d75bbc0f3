import { Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { Plugin } from '@tiptap/pm/state'
import { blockAroundSelection } from '../blocks/selected-blocks'
import { selectUpToBorder } from './selection-boundary-delete'

/**
 * Dispatched on Escape when no menu of the text has handled it. ProseMirror prevents the default of every Escape, so
 * a popup around the text can't tell from the key event.
 */
export const UNUSED_ESCAPE = 'unused-escape'

type TabKeyOptions = {
  /** For short texts in a form: Tab also moves the focus on until a key or a press edits the text. */
  readonly passesThrough: boolean
}

const takesNoTab = ({ type }: Node) => ['listItem', 'taskItem', 'entityHeading'].includes(type.name)

/**
 * Tab goes to the next cell, for which the last one gets a new row below, or indents the item or paragraph; where none
 * of this applies, it inserts a tab character, but never in a list or the title. Only after Escape do Tab and Shift+Tab
 * move the focus out of the text.
 */
export const TabKey = Extension.create<TabKeyOptions>({
  name: 'tabKey',

  addOptions: () => ({ passesThrough: false }),

  addKeyboardShortcuts() {
    const { editor } = this
    return {
      Tab: () =>
        selectUpToBorder(editor.view) ||
        editor.commands.first(({ commands, chain }) => [
          () => commands.goToNextCell(),
          () => chain().addRowAfter().goToNextCell().run(),
          () => commands.sinkListItem('listItem'),
          () => commands.sinkListItem('taskItem'),
          () => commands.stepFirstLineIndent('in'),
          ({ state }) => Boolean(blockAroundSelection(state, takesNoTab)),
          // never in place of a selection: tabbing into a cell selects its text
          ({ tr }) => !tr.selection.empty || Boolean(tr.insertText('\t')),
        ]),
      'Shift-Tab': () =>
        selectUpToBorder(editor.view) ||
        editor.commands.first(({ commands }) => [
          () => commands.goToPreviousCell(),
          () => commands.liftListItem('listItem'),
          () => commands.liftListItem('taskItem'),
          () => commands.stepFirstLineIndent('out'),
          () => true,
        ]),
    }
  },

  addProseMirrorPlugins() {
    return [wayOutPlugin(this.options)]
  },
})

function wayOutPlugin({ passesThrough }: TabKeyOptions) {
  let isLeaving = false
  const stay = () => {
    isLeaving = false
  }
  return new Plugin({
    props: {
      // called only if no menu has handled the key
      handleKeyDown(view, { key }) {
        if (key !== 'Escape') return
        isLeaving = true
        view.dom.dispatchEvent(new Event(UNUSED_ESCAPE, { bubbles: true }))
      },
      handleDOMEvents: {
        keydown(view, { key, target }) {
          // True: ProseMirror ignores the key, and the browser moves the focus, also to controls inside the text.
          if (key === 'Tab') return isLeaving || target !== view.dom
          if (key !== 'Shift') stay()
        },
        focus() {
          isLeaving = passesThrough
        },
        // after the `focus` event that the press causes
        mouseup: stay,
        blur: stay,
      },
    },
  })
}
