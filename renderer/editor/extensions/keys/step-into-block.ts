import { Extension } from '@tiptap/core'
import { selectNodeBackward, selectNodeForward } from '@tiptap/pm/commands'
import { type Command, Selection } from '@tiptap/pm/state'

/**
 * Backspace and Delete next to a block that can't be joined, such as a table or details, would select the whole
 * block, and the same key again would delete it. Moves the caret into its text instead. Only a block without text,
 * such as a picture, is selected.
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
