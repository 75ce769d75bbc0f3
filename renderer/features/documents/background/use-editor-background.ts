/*
 * Turns a document's stored background settings, the slider drafts and the general appearance
 * preferences into values that can be drawn. The resolver picks the image and limits its settings,
 * then the project's image list supplies the URL for the style. The thumbnails of the document's
 * own image and of the default are looked up separately, whichever of them is drawn.
 */
import type { SegmentRecord } from '@pages/foundation/data/documents/entity-records'
import { useProjectImages } from '@pages/foundation/data/images/project-images'
import { backgroundImageStyle } from '@pages/foundation/kit/background/background-image-style'
import { colorToRgbaString } from '@pages/foundation/themes/page-colors'
import type { EditorAppearanceValues } from '@shared/preferences/editor-view-preferences'
import { resolveEditorBackground } from './resolve-editor-background'

/**
 * Endings that the template type below joins to its prefix: `blur` stands for
 * `editor_background_image_blur`.
 */
type ImageFields =
  'id' | 'opacity' | 'size' | 'position_x' | 'position_y' | 'blur' | 'zoom' | 'mode'

/** The stored background settings of segments and concepts. */
export type DocumentAppearance = Pick<
  SegmentRecord,
  | 'editor_background_color'
  | 'editor_background_opacity'
  | 'editor_text_color'
  | `editor_background_image_${ImageFields}`
>

/** The values of sliders that are being dragged, before they are stored. */
export type BackgroundDraft = Partial<
  Record<'opacity' | 'positionX' | 'positionY' | 'blur' | 'zoom', number>
>

/**
 * Applies to the background colour. A stored 0 is kept, since `??` replaces only null and
 * undefined.
 */
const OPACITY_WHEN_UNSET = 0.25

/** The background of a document: its colour, its image, and both images that it may have. */
export function useEditorBackground(
  projectId: number,
  document: DocumentAppearance,
  draft: BackgroundDraft,
  appearance: EditorAppearanceValues,
) {
  // Goes by the ids and not by the mode, so the images are requested for the thumbnails even when
  // the mode is "none". Without an id, null is passed in place of the project.
  const hasImage = document.editor_background_image_id ?? appearance.backgroundImageId
  const { data: images } = useProjectImages(hasImage ? projectId : null)
  const imageOf = (id: number | null) => images?.find(image => image.id === id)
  // A draft wins over the stored value, so the page follows a slider: a draft opacity of 0 over a
  // stored 0.8 gives 0. Drafts go into the document's own settings only, and change nothing while
  // the default image is drawn.
  const resolved = resolveEditorBackground(
    document.editor_background_image_mode,
    {
      imageId: document.editor_background_image_id,
      size: document.editor_background_image_size,
      opacity: draft.opacity ?? document.editor_background_image_opacity,
      positionX: draft.positionX ?? document.editor_background_image_position_x,
      positionY: draft.positionY ?? document.editor_background_image_position_y,
      blur: draft.blur ?? document.editor_background_image_blur,
      zoom: draft.zoom ?? document.editor_background_image_zoom,
    },
    {
      imageId: appearance.backgroundImageId,
      size: appearance.backgroundImageSize,
      opacity: appearance.backgroundImageOpacity,
      positionX: appearance.backgroundImagePositionX,
      positionY: appearance.backgroundImagePositionY,
      blur: appearance.backgroundImageBlur,
      zoom: appearance.backgroundImageZoom,
    },
  )
  // Stays empty until the images have loaded, and also when the list lacks this id. `imageStyle`
  // is then null, just as for a document without an image.
  const imageUrl = resolved && imageOf(resolved.imageId)?.url
  const { editor_background_color: color, editor_background_opacity: opacity } = document
  return {
    color: color ? colorToRgbaString(color, opacity ?? OPACITY_WHEN_UNSET)! : undefined,
    imageStyle: imageUrl ? backgroundImageStyle({ ...resolved, imageUrl }) : null,
    customImageThumbnailUrl: imageOf(document.editor_background_image_id)?.thumbnail_url ?? null,
    defaultImageThumbnailUrl: imageOf(appearance.backgroundImageId)?.thumbnail_url ?? null,
  }
}
