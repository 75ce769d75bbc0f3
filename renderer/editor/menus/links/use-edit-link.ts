import {
  useProjectExternalLinks,
  useUpdateExternalLink,
} from '@pages/foundation/data/links/external-links'
import { toast } from '@pages/foundation/kit/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import type { ExternalLinkValues } from './external-link-form'
import { renewExternalLink } from './link-edits'
import type { WebLink } from './preview-link'

/** Changes a link of the project, in every text that has it. */
export function useEditLink(
  editor: Editor,
  projectId: number | null,
  link: WebLink | null,
  onSaved: () => void,
) {
  const { t } = useTranslation()
  const { data: links } = useProjectExternalLinks(link && projectId)
  const { mutate, isPending } = useUpdateExternalLink(projectId)
  const address = link && URL.parse(link.href)?.href
  const stored =
    links?.find(({ id }) => id === link?.externalLinkId) ??
    links?.find(({ url }) => url === address)

  const save = (values: ExternalLinkValues, onStored: () => void) => {
    const id = stored?.id ?? link?.externalLinkId ?? null
    if (!link || id === null) return void toast.error(t('editor.link.notEditable'))
    mutate(
      { id, changes: { ...values, note: values.note || null } },
      {
        onSuccess: saved => {
          onStored()
          renewExternalLink(editor, link.href, saved)
          toast.success(t('editor.link.updated'))
          onSaved()
        },
        onError: ({ message }) => void toast.error(message || t('editor.link.updateFailed')),
      },
    )
  }
  const values = {
    title: stored?.title ?? link?.title ?? '',
    url: stored?.url ?? link?.href ?? '',
    note: stored?.note ?? '',
  }
  return { values, save, isSaving: isPending }
}
