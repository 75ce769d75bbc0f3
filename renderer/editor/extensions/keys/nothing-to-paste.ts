import { Extension } from '@tiptap/core'
import { Plugin } from '@tiptap/pm/state'

/**
 * Does nothing when the clipboard holds nothing for a text. The editor would look for it in a field of its
 * own, which takes the focus and loses what is typed meanwhile.
 */
export const NothingToPaste = Extension.create({
  name: 'nothingToPaste',
  // after all that takes a paste in its own way, such as pictures
  priority: 50,

  addProseMirrorPlugins: () => [
    new Plugin({ props: { handlePaste: (_view, _event, { size }) => size === 0 } }),
  ],
})
