import { shownMentionLabel } from '@pages/editor/mentions/mention-displays'
import { SHARE_SNIPPET_EVENT } from '@pages/editor/toolbar/create-menu'
import { collapseSelection } from '@pages/foundation/kit/focus/caret-after-selection'
import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import type { Editor } from '@tiptap/core'
import { Suspense, useEffect, useState } from 'react'
import { extractSnippetRichText, type SnippetPassage } from './snippet-text'

const ShareSnippetDialog = onDemand(
  () => import('./share-snippet-dialog'),
  module => module.ShareSnippetDialog,
)

type Props = { readonly editor: Editor; readonly projectId: number }

/** Opens the snippet dialog on the selection when the editor's create menu asks for it. */
export function ShareSnippetHost({ editor, projectId }: Props) {
  const [passage, setPassage] = useState<SnippetPassage | null>(null)
  useEffect(() => {
    const text = editor.view.dom
    const open = () => {
      const { doc, selection } = editor.state
      const { from, to } = selection
      const paragraphs = extractSnippetRichText(doc, from, to, mention =>
        shownMentionLabel(editor, mention),
      )
      setPassage({ paragraphs, language: text.lang })
      collapseSelection(text)
    }
    text.addEventListener(SHARE_SNIPPET_EVENT, open)
    return () => text.removeEventListener(SHARE_SNIPPET_EVENT, open)
  }, [editor])
  if (!passage) return null
  const close = () => setPassage(null)
  return (
    <Suspense>
      <ShareSnippetDialog {...{ projectId, passage }} onClose={close} />
    </Suspense>
  )
}
