import { requestTextFocus } from '@pages/workspace/typing/typed-ahead'
import { entityPath } from '@shared/content/entity-path'
import type { DocumentOwner } from '@shared/documents/document-owner'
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
  const bufferForNext = (event: SyntheticEvent) => {
    if (!loading) return
    event.stopPropagation()
    requestTextFocus({ path: entityPath(loading.type, loading.id) })
  }
  return (
    <div className="contents" onKeyDownCapture={bufferForNext}>
      {children}
    </div>
  )
}
