import {
  type ExternalLink,
  useCreateExternalLink,
} from '@pages/foundation/data/links/external-links'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { translate } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { changeTextAfter } from '../change-text-after'
import type { ExternalLinkValues } from './external-link-form'

/** Stores a new link of the project, and hands it over to be put into the text. */
export function useCreateLink(
  editor: Editor,
  projectId: number | null,
  insert: (link: ExternalLink) => void,
) {
  const creation = useCreateExternalLink(projectId)
  /** `offered` is the title that the form began with: it renames no link that the project has. */
  const create = async (values: ExternalLinkValues, onStored: () => void, offered?: string) => {
    const title = values.title.trim()
    const url = values.url.trim()
    const missing = whatIsMissing(projectId, title, url)
    if (missing) return void toast.error(missing)
    const store = () =>
      creation.mutateAsync({ title, url, note: values.note, keepsTitle: title === offered })
    await attempt(async () => {
      await changeTextAfter(editor, store, link => {
        onStored()
        insert(link)
      })
      toast.success(translate('editor.link.created'))
    }, translate('editor.link.createFailed'))
  }
  return { create, isCreating: creation.isPending }
}

export function whatIsMissing(projectId: number | null, title: string, url: string): string | null {
  if (projectId === null) return translate('editor.link.noProject')
  if (title === '') return translate('editor.link.titleRequired')
  return url === '' ? translate('editor.link.urlRequired') : null
}
