import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useEffect, useRef, useState } from 'react'
import { renderSnippetImage, type Snippet } from './drawing/render-snippet-image'

const SLOW_RENDER_MS = 180

export function SnippetPreview({ snippet }: { readonly snippet: Snippet }) {
  const { t } = useTranslation()
  const canvas = useRef<HTMLCanvasElement>(null)
  const [isSlow, setSlow] = useState(false)
  const failure = t('editor.shareSnippet.renderPreviewFailed')
  useEffect(() => {
    let isNewest = true
    const timer = setTimeout(() => setSlow(true), SLOW_RENDER_MS)
    const frame = requestAnimationFrame(async () => {
      await renderSnippetImage(canvas.current!, snippet, () => isNewest).catch(
        () => isNewest && toast.error(failure),
      )
      clearTimeout(timer)
      if (isNewest) setSlow(false)
    })
    return () => {
      isNewest = false
      clearTimeout(timer)
      cancelAnimationFrame(frame)
    }
  }, [snippet, failure])
  return (
    <div className="relative min-h-0 min-w-0 rounded-lg bg-muted max-sm:mb-4 max-sm:h-48">
      <canvas
        ref={canvas}
        role="img"
        aria-label={t('editor.shareSnippet.preview')}
        className="absolute inset-0 size-full object-contain p-4"
      />
      {isSlow && (
        <p role="status" className="absolute inset-0 grid place-items-center bg-muted/70">
          {t('editor.shareSnippet.rendering')}
        </p>
      )}
    </div>
  )
}
