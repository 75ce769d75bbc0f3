import {
  useCreateExternalLink,
  useProjectExternalLinks,
  useUpdateExternalLink,
} from '@pages/foundation/data/links/external-links'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { changeText, useBufferedTyping } from '../use-buffered-typing'
import type { ExternalLinkValues } from './external-link-form'
import type { WebPage } from './link-attributes'
import { renewExternalLink } from './link-edits'
import type { WebLink } from './preview-link'
import { whatIsMissing } from './use-create-link'

/** Changes a link of the project, in every text that has it. One that the project does not list changes here alone. */
export function useEditLink(
  editor: Editor,
  projectId: number | null,
  link: WebLink | null,
  onSaved: () => void,
) {
  const { t } = useTranslation()
  const { data: links } = useProjectExternalLinks(link && projectId)
  const changing = useUpdateExternalLink(projectId)
  const creating = useCreateExternalLink(projectId)
  const bufferTyping = useBufferedTyping({ isError: changing.isError || creating.isError })
  const address = link && URL.parse(link.href)?.href
  const stored =
    links?.find(({ id }) => id === link?.externalLinkId) ??
    links?.find(({ url }) => url === address)

  const save = (values: ExternalLinkValues, onStored: () => void) => {
    if (!link) return
    const title = values.title.trim()
    const url = values.url.trim()
    const note = values.note.trim() || null
    const missing = whatIsMissing(projectId, title, url)
    if (missing) return void toast.error(missing)
    const onSuccess = (saved: WebPage) => {
      onStored()
      changeText(editor, () => {
        renewExternalLink(editor, link.href, saved)
        onSaved()
      })
      toast.success(t('editor.link.updated'))
    }
    const onError = ({ message }: Error) =>
      void toast.error(message || t('editor.link.updateFailed'))
    const id = stored?.id ?? link.externalLinkId
    if (id === null && /^http:/i.test(url) && !note) return onSuccess({ id: null, title, url })
    if (id === null) creating.mutate({ title, url, note }, { onSuccess, onError })
    else changing.mutate({ id, changes: { title, url, note } }, { onSuccess, onError })
    bufferTyping()
  }
  const values = {
    title: stored?.title ?? link?.title ?? '',
    url: stored?.url ?? link?.href ?? '',
    note: stored?.note ?? '',
  }
  return { values, save, isSaving: changing.isPending || creating.isPending }
}
