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
  /** What sliders say that are still moving. */
  readonly draft: BackgroundDraft
  readonly onDraftChange: (draft: BackgroundDraft) => void
}
