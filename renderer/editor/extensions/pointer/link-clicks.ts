import { Extension } from '@tiptap/core'
import { Plugin } from '@tiptap/pm/state'

/** A click on a link must never navigate the page; links are opened through the program. */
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
