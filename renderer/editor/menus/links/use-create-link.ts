import {
  type ExternalLink,
  useCreateExternalLink,
} from '@pages/foundation/data/links/external-links'
import { toast } from '@pages/foundation/kit/popups/toast'
import { translate } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { changeText, useBufferedTyping } from '../use-buffered-typing'
import type { ExternalLinkValues } from './external-link-form'

/** Stores a new link of the project, and hands it over to be put into the text. */
export function useCreateLink(
  editor: Editor,
  projectId: number | null,
  insert: (link: ExternalLink) => void,
) {
  const creation = useCreateExternalLink(projectId)
  const keepTyping = useBufferedTyping(creation)
  const create = (values: ExternalLinkValues, onStored: () => void) => {
    const title = values.title.trim()
    const url = values.url.trim()
    const missing = whatIsMissing(projectId, title, url)
    if (missing) return void toast.error(missing)
    creation.mutate(
      { title, url, note: values.note.trim() || null },
      {
        onSuccess: link => {
          onStored()
          changeText(editor, () => insert(link))
          toast.success(translate('editor.link.created'))
        },
        onError: ({ message }) =>
          void toast.error(message || translate('editor.link.createFailed')),
      },
    )
    keepTyping()
  }
  return { create, isCreating: creation.isPending }
}

export function whatIsMissing(projectId: number | null, title: string, url: string): string | null {
  if (projectId === null) return translate('editor.link.noProject')
  if (title === '') return translate('editor.link.titleRequired')
  return url === '' ? translate('editor.link.urlRequired') : null
}
