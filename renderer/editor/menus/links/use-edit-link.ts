import {
  type ExternalLink,
  useCreateExternalLink,
  useProjectExternalLinks,
  useUpdateExternalLink,
} from '@pages/foundation/data/links/external-links'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { changeTextAfter } from '../change-text-after'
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
  const address = link && URL.parse(link.href)?.href
  const stored =
    links?.find(({ id }) => id === link?.externalLinkId) ??
    links?.find(({ url }) => url === address)

  const save = async (values: ExternalLinkValues, onStored: () => void) => {
    if (!link) return
    const title = values.title.trim()
    const url = values.url.trim()
    const note = values.note.trim() || null
    const missing = whatIsMissing(projectId, title, url)
    if (missing) return void toast.error(missing)
    const store = async (): Promise<WebPage> => {
      if (stored) return changing.mutateAsync({ id: stored.id, changes: { title, url, note } })
      const isOfText = /^http:/i.test(url) && !note
      return isOfText ? { id: null, title, url } : creating.mutateAsync({ title, url, note })
    }
    await attempt(async () => {
      await changeTextAfter(editor, store, saved => {
        onStored()
        renewExternalLink(editor, link.href, saved)
        onSaved()
      })
      toast.success(t('editor.link.updated'), stored && { undo: () => void putBack(stored, url) })
    }, t('editor.link.updateFailed'))
  }
  const putBack = ({ id, title, url, note }: ExternalLink, newUrl: string) =>
    attempt(async () => {
      const saved = await changing.mutateAsync({ id, changes: { title, url, note } })
      if (!editor.isDestroyed) renewExternalLink(editor, newUrl, saved)
    }, t('editor.link.updateFailed'))

  const values = {
    title: stored?.title ?? link?.title ?? '',
    url: stored?.url ?? link?.href ?? '',
    note: stored?.note ?? '',
  }
  return { values, save, isSaving: changing.isPending || creating.isPending }
}
