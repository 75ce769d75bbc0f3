import type {
  BackgroundDraft,
  DocumentAppearance,
  useEditorBackground,
} from '../background/use-editor-background'

export type DocumentAppearanceProps = {
  readonly projectId: number
  readonly document: DocumentAppearance
  readonly background: Pick<
    ReturnType<typeof useEditorBackground>,
    'customImageThumbnailUrl' | 'defaultImageThumbnailUrl'
  >
  readonly onChange: (change: Partial<DocumentAppearance>) => void
  /** Values of sliders that are being dragged, before they are stored. */
  readonly draft: BackgroundDraft
  readonly onDraftChange: (draft: BackgroundDraft) => void
}
