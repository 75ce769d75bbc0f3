import { Dialog } from '@base-ui/react/dialog'
import Download01Icon from '@hugeicons/core-free-icons/Download01Icon'
import { useDownloadImage } from '@pages/foundation/data/images/project-images'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button, type ButtonProps } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useElementSize } from '@pages/foundation/kit/watch/use-element-size'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { fitZoom, type Size, zoomSteps } from './zoom-steps'

type Props = {
  readonly image: { readonly id: number; readonly name: string; readonly url: string }
  readonly onClose: () => void
}

const SAME_ZOOM = 0.001

/** One picture over the whole window. Mount it to open it: each opening starts fitted. */
export function ImagePreviewLightbox({ image, onClose }: Props) {
  const { t } = useTranslation()
  const [area, areaRef] = useElementSize()
  const [natural, setNatural] = useState<Size | null>(null)
  const [hasFailed, setHasFailed] = useState(false)
  const [chosenZoom, setZoom] = useState<number>()
  const { mutate: download, isPending } = useDownloadImage()
  const fit = fitZoom(natural, area)
  const zoom = chosenZoom ?? fit
  const smaller = zoomSteps(fit).findLast(step => step < zoom - SAME_ZOOM)
  const larger = zoomSteps(fit).find(step => step > zoom + SAME_ZOOM)
  const save = () =>
    download(image.id, {
      onSuccess: path => path && toast.success(t('concept.lightbox.saved')),
      onError: reportFailure,
    })
  return (
    <Dialog.Root open onOpenChange={isOpen => !isOpen && onClose()}>
      <Dialog.Portal>
        <Dialog.Popup className="fixed inset-0 z-50 flex flex-col bg-black/90 text-white outline-none">
          <Dialog.Title className="sr-only">{image.name}</Dialog.Title>
          {/* biome-ignore lint/a11y: Escape and the close button do the same by keyboard */}
          <div
            ref={areaRef}
            className="grid min-h-0 flex-1 overflow-auto p-6"
            onClick={event => event.target === event.currentTarget && onClose()}
          >
            {hasFailed ? (
              <p className="m-auto">{t('editor.image.notShown')}</p>
            ) : (
              <img
                src={image.url}
                alt={image.name}
                draggable={false}
                className="m-auto max-w-none"
                style={
                  natural && area
                    ? { width: natural.width * zoom, height: natural.height * zoom }
                    : { visibility: 'hidden' }
                }
                onError={() => setHasFailed(true)}
                onLoad={({ currentTarget }) =>
                  setNatural({
                    width: currentTarget.naturalWidth,
                    height: currentTarget.naturalHeight,
                  })
                }
              />
            )}
          </div>
          <div className="flex flex-none items-center justify-center gap-1 pb-4">
            <Control
              tooltip={t('concept.lightbox.zoomOut')}
              disabled={!smaller}
              onClick={() => setZoom(smaller)}
            >
              <Glyph name="minus" />
            </Control>
            <span aria-live="polite" className="w-12 text-center tabular-nums">
              {Math.round(zoom * 100)}%
            </span>
            <Control
              tooltip={t('concept.lightbox.zoomIn')}
              disabled={!larger}
              onClick={() => setZoom(larger)}
            >
              <Glyph name="plus" />
            </Control>
            <Control tooltip={t('concept.lightbox.download')} disabled={isPending} onClick={save}>
              <LineIcon icon={Download01Icon} />
            </Control>
            <Control tooltip={t('concept.lightbox.close')} onClick={onClose}>
              <Glyph name="cross" />
            </Control>
          </div>
        </Dialog.Popup>
      </Dialog.Portal>
    </Dialog.Root>
  )
}

const Control = (props: ButtonProps) => (
  <Button
    variant="ghost"
    size="icon"
    focusableWhenDisabled
    className="text-white hover:bg-white/15"
    {...props}
  />
)
