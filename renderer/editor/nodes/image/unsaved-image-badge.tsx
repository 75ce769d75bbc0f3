import Loading03Icon from '@hugeicons/core-free-icons/Loading03Icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { currentProjectIdAtom } from '@pages/foundation/preferences/interface-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import type { Editor } from '@tiptap/core'
import { useAtomValue } from 'jotai'
import { type FocusEvent, type MouseEvent, useId, useState } from 'react'
import { changeTextAfter } from '../../menus/change-text-after'
import { keepKeysUnlessEscape } from '../../menus/links/external-link-form'
import { storePicture } from './store-picture'

type Props = {
  readonly editor: Editor
  readonly src: string
  readonly alt: string | null
  readonly onSaved: (image: { readonly src: string; readonly imageId: number }) => void
}

/** Says that a pasted image is stored in this text only, and offers to add it to the project. */
export function UnsavedImageBadge({ editor, src, alt, onSaved }: Props) {
  const { t } = useTranslation()
  const explanationId = useId()
  const [isOpen, setOpen] = useState(false)
  const save = useSavePastedImage()
  const keepImage = () => {
    const fileName = alt || 'pasted-image'
    const name = alt || t('editor.image.pastedImage')
    changeTextAfter(
      editor,
      () => save.mutateAsync({ dataUrl: src, fileName, name }),
      ({ id, url }) => onSaved({ src: url, imageId: id }),
    ).catch(() => setOpen(true))
  }
  const isShown = isOpen || save.isPending
  const closeWhenLeft = ({ currentTarget, relatedTarget }: FocusEvent) => {
    if (!currentTarget.contains(relatedTarget)) setOpen(false)
  }
  const keepFocusInText = (event: MouseEvent) => {
    event.stopPropagation()
    // touch has no hover: the first press opens
    if (isOpen) event.preventDefault()
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: presses in here are not meant for the text
    <div
      className="unsaved-image"
      contentEditable={false}
      // an image that is dropped under a resting pointer gets `pointerenter`, but no `pointermove`
      onPointerMove={() => setOpen(true)}
      onPointerLeave={() => setOpen(false)}
      onFocus={() => setOpen(true)}
      onBlur={closeWhenLeft}
      onMouseDown={keepFocusInText}
      onClick={event => event.stopPropagation()}
      onKeyDown={keepKeysUnlessEscape(() => editor.view.focus())}
    >
      <button
        type="button"
        className="unsaved-image-badge"
        aria-label={t('editor.image.unsavedAria')}
        aria-expanded={isShown}
        aria-describedby={isShown ? explanationId : undefined}
      >
        <Glyph name="alert" size={16} />
      </button>
      {isShown && (
        <div className="unsaved-image-popup popup">
          <span id={explanationId}>{t('editor.image.unsavedDescription')}</span>
          {save.error && (
            <span role="alert" className="text-destructive">
              {save.error.message || t('editor.image.saveFailed')}
            </span>
          )}
          <Button
            size="sm"
            className="w-full"
            focusableWhenDisabled
            disabled={save.isPending}
            onClick={keepImage}
          >
            {save.isPending && (
              <LineIcon icon={Loading03Icon} className="motion-safe:animate-spin" />
            )}
            {save.isPending ? t('common.saving') : t('editor.image.saveIt')}
          </Button>
        </div>
      )}
    </div>
  )
}

type PastedImage = {
  readonly dataUrl: string
  readonly fileName: string
  readonly name: string
}

function useSavePastedImage() {
  const { t } = useTranslation()
  const client = useQueryClient()
  const projectId = useAtomValue(currentProjectIdAtom)
  return useMutation({
    mutationFn: async ({ dataUrl, ...names }: PastedImage) => {
      if (projectId === null) throw new Error(t('editor.image.noActiveProject'))
      const content = await (await fetch(dataUrl)).blob()
      return storePicture(client, projectId, { content, ...names })
    },
  })
}
