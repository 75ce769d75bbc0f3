import { queryKeys } from '@pages/foundation/data/query-keys'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { currentProjectIdAtom } from '@pages/foundation/preferences/interface-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useAtomValue } from 'jotai'
import { type FocusEvent, useId, useState } from 'react'

type Props = {
  readonly src: string
  readonly alt: string | null
  readonly onSaved: (image: { readonly src: string; readonly imageId: number }) => void
}

/** Says that a pasted picture lives in this text alone, and offers to keep it with the others. */
export function UnsavedImageBadge({ src, alt, onSaved }: Props) {
  const { t } = useTranslation()
  const explanationId = useId()
  const [isOpen, setOpen] = useState(false)
  const save = useSaveDataUrlImage()
  const keepImage = () =>
    save.mutate(
      {
        dataUrl: src,
        fileName: `${alt || 'pasted-image'}.png`,
        name: alt || t('editor.image.pastedImage'),
      },
      { onSuccess: ({ id, url }) => onSaved({ src: url, imageId: id }) },
    )
  const closeWhenLeft = ({ currentTarget, relatedTarget }: FocusEvent) => {
    if (!currentTarget.contains(relatedTarget)) setOpen(false)
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: presses in here are not meant for the text
    <div
      className="unsaved-image"
      contentEditable={false}
      onPointerEnter={() => setOpen(true)}
      onPointerLeave={() => setOpen(false)}
      onFocus={() => setOpen(true)}
      onBlur={closeWhenLeft}
      onMouseDown={event => event.stopPropagation()}
      onClick={event => event.stopPropagation()}
      onKeyDown={event => event.stopPropagation()}
    >
      <button
        type="button"
        className="unsaved-image-badge"
        aria-label={t('editor.image.unsavedAria')}
        aria-expanded={isOpen}
        aria-describedby={isOpen ? explanationId : undefined}
      >
        <Glyph name="alert" size={16} />
      </button>
      {isOpen && (
        <div className="unsaved-image-popup popup">
          <p id={explanationId}>{t('editor.image.unsavedDescription')}</p>
          {save.error && (
            <p role="alert" className="text-destructive">
              {save.error.message || t('editor.image.saveFailed')}
            </p>
          )}
          <Button size="sm" className="w-full" disabled={save.isPending} onClick={keepImage}>
            {save.isPending ? t('common.saving') : t('editor.image.saveIt')}
          </Button>
        </div>
      )}
    </div>
  )
}

type DataUrlImage = {
  readonly dataUrl: string
  readonly fileName: string
  readonly name: string
}

function useSaveDataUrlImage() {
  const { t } = useTranslation()
  const client = useQueryClient()
  const projectId = useAtomValue(currentProjectIdAtom)
  return useMutation({
    mutationFn: async (image: DataUrlImage) => {
      if (projectId === null) throw new Error(t('editor.image.noActiveProject'))
      return window.api.saveDataUrlImage({ projectId, ...image })
    },
    onSuccess: () =>
      client.invalidateQueries({ queryKey: queryKeys.projectImages(projectId), exact: true }),
  })
}
