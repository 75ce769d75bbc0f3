import { Button } from '@pages/foundation/kit/button'
import {
  Popover,
  PopoverContent,
  PopoverTitle,
  PopoverTrigger,
} from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import { editorZoomAtom } from '@pages/workspace/settings/editor-zoom'
import { useAtom } from 'jotai'

const STEPS = [75, 90, 100, 110, 125, 150, 175, 200] as const

/** How large the text on the page is shown, whatever its own size. */
export function EditorZoomControl() {
  const { t } = useTranslation()
  const [zoom, setZoom] = useAtom(editorZoomAtom)
  return (
    <Popover>
      <PopoverTrigger className="status-button" aria-label={t('footer.editorZoom', { zoom })}>
        {zoom}%
      </PopoverTrigger>
      <PopoverContent side="top" className="w-56">
        <PopoverTitle className="font-semibold">{t('common.zoom')}</PopoverTitle>
        <div className="grid grid-cols-4 gap-1">
          {STEPS.map(step => (
            <Button
              key={step}
              variant="ghost"
              size="sm"
              className="px-0 tabular-nums"
              aria-pressed={step === zoom}
              onClick={() => setZoom(step)}
            >
              {step}%
            </Button>
          ))}
        </div>
        <Button variant="secondary" size="sm" onClick={() => setZoom(100)}>
          {t('footer.resetZoom')}
        </Button>
      </PopoverContent>
    </Popover>
  )
}
