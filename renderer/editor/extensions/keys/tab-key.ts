import { Extension } from '@tiptap/core'
import { Plugin } from '@tiptap/pm/state'

/**
 * For what lies over the text. ProseMirror prevents the default of every Escape, so that the key itself does not
 * tell whether a menu of the text has taken it.
 */
export const UNUSED_ESCAPE = 'unused-escape'

type TabKeyOptions = {
  /** For small texts on the way to something else: Tab also leads out until a key or a press is meant for the text. */
  readonly passesThrough: boolean
}

/**
 * Tab moves what the caret stands in; only where nothing can move does it write a tab.
 * After Escape it leads out of the text, as it does everywhere else in the window.
 */
export const TabKey = Extension.create<TabKeyOptions>({
  name: 'tabKey',

  addOptions: () => ({ passesThrough: false }),

  addKeyboardShortcuts() {
    const { editor } = this
    return {
      Tab: () =>
        editor.commands.first(({ commands }) => [
          () => commands.goToNextCell(),
          () => commands.sinkListItem('listItem'),
          () => commands.sinkListItem('taskItem'),
          () => commands.stepFirstLineIndent('in'),
          // never in place of a selection: tabbing into a cell selects its text
          ({ tr }) => !tr.selection.empty || Boolean(tr.insertText('\t')),
        ]),
      'Shift-Tab': () =>
        editor.commands.first(({ commands }) => [
          () => commands.goToPreviousCell(),
          () => commands.liftListItem('listItem'),
          () => commands.liftListItem('taskItem'),
          () => commands.stepFirstLineIndent('out'),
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
      // asked only when no menu has taken the key
      handleKeyDown(view, { key }) {
        if (key !== 'Escape') return
        isLeaving = true
        view.dom.dispatchEvent(new Event(UNUSED_ESCAPE, { bubbles: true }))
      },
      handleDOMEvents: {
        keydown(view, { key, target }) {
          // True leaves the key to the browser, which also stops at the controls inside the text.
          if (key === 'Tab') return isLeaving || target !== view.dom
          if (key !== 'Shift') stay()
        },
        focus() {
          isLeaving = passesThrough
        },
        // behind the focus that the press brings
        mouseup: stay,
        blur: stay,
      },
    },
  })
}
