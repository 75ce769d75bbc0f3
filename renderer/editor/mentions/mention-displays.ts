import type { SubscribeMentionDisplay } from '@pages/foundation/data/mentions/entity-display'
import { Extension } from '@tiptap/core'

type Displays = { readonly subscribe?: SubscribeMentionDisplay }

declare module '@tiptap/core' {
  interface Storage {
    mentionDisplays?: Displays
  }
}

/** Gives mentions and speakers their current names. Without `subscribe` they show their stored labels. */
export const MentionDisplays = Extension.create<Displays, Displays>({
  name: 'mentionDisplays',
  addStorage() {
    return { subscribe: this.options.subscribe }
  },
})
