/*
 * Draws a page with the current appearance settings, so that a change can be judged before
 * writing. The text is a document of the project if the hook finds one, and otherwise the built-in
 * sample. The background image is a layer of its own beneath the scrolling text, so its opacity
 * and blur do not touch the words and it stays put while they scroll.
 */
import { useEditorAppearance } from '@pages/editor/host/editor-appearance'
import { StaticRichTextContent } from '@pages/editor/reader/static-rich-text-content'
import { backgroundImageStyle } from '@pages/foundation/kit/background/background-image-style'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type CSSProperties, useMemo } from 'react'
import { sampleDocument } from './sample-document'
import type { Studio } from './studio'
import { useEditorPreviewDocument } from './use-editor-preview-document'

/** A page as the editor will show it: one of the writer's own where there is one. */
export function EditorAppearancePreview({ appearance, image }: Studio) {
  const { t } = useTranslation()
  const { projectId, scope } = appearance
  const { preview, isLoading, isError, retry } = useEditorPreviewDocument(projectId, scope)
  // Building the sample means parsing HTML, so it is done once per scope and not on every change
  // of a setting. The content also keeps its identity between renders.
  const sample = useMemo(() => sampleDocument(scope), [scope])
  const { className, style } = useEditorAppearance(appearance)
  // Nothing is drawn while loading, so the sample does not flash up before the writer's own page.
  // After an error the sample can stand in, with the retry button on top. The sample is English
  // whatever the interface language, hence lang, which hyphenation and screen readers rely on; a
  // real document inherits its language. The key remounts the content when another document takes
  // its place. Links ignore the pointer so that a click does not leave the preview.
  return (
    <div
      role="document"
      aria-label={t('workspace.editorAppearance.previewDescription')}
      aria-busy={isLoading}
      data-testid={`studio-${scope}-background-preview`}
      className="relative isolate size-full overflow-hidden"
    >
      {image && (
        <div
          data-testid={`studio-${scope}-preview-background-image`}
          className="pointer-events-none absolute inset-0 bg-no-repeat"
          style={backgroundImageStyle({
            imageUrl: image.url,
            size: appearance.backgroundImageSize,
            opacity: appearance.backgroundImageOpacity,
            positionX: appearance.backgroundImagePositionX,
            positionY: appearance.backgroundImagePositionY,
            blur: appearance.backgroundImageBlur,
            zoom: appearance.backgroundImageZoom,
          })}
        />
      )}
      <div
        data-testid={`studio-${scope}-preview-viewport`}
        lang={preview ? undefined : 'en'}
        className="relative h-full overflow-y-auto [&_a]:pointer-events-none"
        style={{ '--editor-width': `${appearance.widthPx}px` } as CSSProperties}
      >
        {!isLoading && (
          <StaticRichTextContent
            key={preview?.id}
            content={preview?.content ?? sample}
            label={t(`common.${scope}`)}
            className={className}
            style={style}
            paragraphIndent={{
              rule: appearance.paragraphIndent,
              defaultTextAlign: appearance.textAlignPreset,
            }}
          />
        )}
      </div>
      {isError && (
        <Button
          variant="secondary"
          size="sm"
          className="absolute top-2 left-1/2 -translate-x-1/2"
          onClick={retry}
        >
          {t('workspace.editorAppearance.previewError')}
        </Button>
      )}
    </div>
  )
}
