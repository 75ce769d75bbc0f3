import { textFocusRequestAtom } from '@pages/workspace/typing/text-focus'
import { bufferTyping } from '@pages/workspace/typing/typed-ahead'
import { entityPath } from '@shared/content/entity-path'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { useStore } from 'jotai'
import type { ReactNode, SyntheticEvent } from 'react'

type Props = {
  /** The document that loads; null once it shows. */
  readonly loading: DocumentOwner | null
  readonly children: ReactNode
}

/**
 * The previous document stays on screen while the next one loads. A click or a key there is meant for the next one:
 * typed words must not go into the text that is about to disappear.
 */
export function TypingDuringLoad({ loading, children }: Props) {
  const store = useStore()
  const bufferForNext = (event: SyntheticEvent) => {
    if (!loading) return
    event.stopPropagation()
    const path = entityPath(loading.type, loading.id)
    bufferTyping(path)
    // an earlier request may hold more, such as `selectsTitle`
    if (store.get(textFocusRequestAtom)?.path !== path) store.set(textFocusRequestAtom, { path })
  }
  return (
    <div className="contents" onKeyDownCapture={bufferForNext}>
      {children}
    </div>
  )
}
