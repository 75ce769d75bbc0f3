import { Extension } from '@tiptap/core'
import { Plugin } from '@tiptap/pm/state'

/** A press on a link must never take the page away. Who follows links does so by themselves. */
export const LinkClicks = Extension.create({
  name: 'linkClicks',
  addProseMirrorPlugins: () => [
    new Plugin({
      props: {
        handleDOMEvents: {
          click(_view, event) {
            const isLink = event.target instanceof Element && event.target.closest('a[href]')
            if (isLink) event.preventDefault()
            return false
          },
        },
      },
    }),
  ],
})
