import { Extension } from '@tiptap/core'
import { selectNodeBackward, selectNodeForward } from '@tiptap/pm/commands'
import { type Command, Selection } from '@tiptap/pm/state'

/**
 * Backspace and Delete beside a block that cannot be joined, such as a table, details or a list in a list, would
 * select all of it, and the same key once more would delete that. The caret goes to the words in it instead. Only a
 * block without text, such as a picture, is selected.
 */
export const StepIntoBlock = Extension.create({
  name: 'stepIntoBlock',

  addCommands: () => ({
    selectNodeBackward:
      () =>
      ({ state, dispatch }) =>
        stepInto(selectNodeBackward, -1)(state, dispatch as Parameters<Command>[1]),
    selectNodeForward:
      () =>
      ({ state, dispatch }) =>
        stepInto(selectNodeForward, 1)(state, dispatch as Parameters<Command>[1]),
  }),
})

const stepInto =
  (select: Command, direction: 1 | -1): Command =>
  (state, dispatch) =>
    select(
      state,
      dispatch &&
        (tr => {
          const { from, to, $from, $to } = tr.selection
          const words = Selection.findFrom(direction === 1 ? $from : $to, direction, true)
          if (words && words.from > from && words.to < to) tr.setSelection(words)
          dispatch(tr)
        }),
    )
