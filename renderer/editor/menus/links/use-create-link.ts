import {
  type ExternalLink,
  useCreateExternalLink,
} from '@pages/foundation/data/links/external-links'
import { toast } from '@pages/foundation/kit/toast'
import { translate } from '@pages/foundation/texts/translate'
import type { ExternalLinkValues } from './external-link-form'

/** Stores a new link of the project, and hands it over to be put into the text. */
export function useCreateLink(
  projectId: number | null,
  insert: (link: ExternalLink) => void,
  onSent?: () => void,
) {
  const { mutate, isPending } = useCreateExternalLink(projectId)
  const create = (values: ExternalLinkValues) => {
    const title = values.title.trim()
    const url = values.url.trim()
    const missing = whatIsMissing(projectId, title, url)
    if (missing) return void toast.error(missing)
    mutate(
      { title, url, note: values.note.trim() || null },
      {
        onSuccess: link => {
          insert(link)
          toast.success(translate('editor.link.created'))
        },
        onError: ({ message }) =>
          void toast.error(message || translate('editor.link.createFailed')),
      },
    )
    onSent?.()
  }
  return { create, isCreating: isPending }
}

function whatIsMissing(projectId: number | null, title: string, url: string): string | null {
  if (projectId === null) return translate('editor.link.noProject')
  if (title === '') return translate('editor.link.titleRequired')
  return url === '' ? translate('editor.link.urlRequired') : null
}
