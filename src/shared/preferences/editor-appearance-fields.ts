import {
  PARAGRAPH_INDENT_EM_DEFAULT,
  PARAGRAPH_INDENT_EM_MIN,
} from '../typography/paragraph-indent-types'
import { backgroundImageRules } from './background-image-rules'
import { choice, type Field, flag, number } from './preference-fields'

export const SEGMENT_CONCEPT_WIDTH_PX_MAX = 1200

export const FONT_WEIGHTS = [300, 400, 500, 600, 700]

/** A weight that no font has is ignored, not corrected: the writer chose none. */
const fontWeight = (initial: number): Field<number> => ({
  initial,
  write: value => FONT_WEIGHTS.find(weight => weight === value),
  read: stored => (FONT_WEIGHTS.includes(stored) ? stored : initial),
})

/** Stored as it comes; whatever an editor can't show reads as left. */
const alignment = <const Word extends string>(...words: readonly Word[]): Field<Word | 'left'> => ({
  ...choice<Word | 'left'>('left', ...words),
  write: String,
})

/** The picture behind the text follows the same rules as that of a single document. */
const background = <Value>(initial: Value, write: Field['write']): Field<Value> => ({
  initial,
  write,
  read: stored => stored ?? initial,
})

/** How text looks in one kind of editor. The two fonts are not listed: each has two values in one column. */
export const appearancePreferenceFields = {
  widthPx: number(896, { min: 640, max: SEGMENT_CONCEPT_WIDTH_PX_MAX }),
  fontSizePx: number(16, { min: 8, max: 100 }),
  titleSizePx: number(36, { min: 12, max: 100 }),
  fontWeight: fontWeight(400),
  titleFontWeight: fontWeight(600),
  paragraphSpacingPx: number(18, { min: 0, max: 48 }),
  titleSpacingPx: number(18, { min: 0, max: 48 }),
  lineHeight: number(1.6, { min: 1, max: 3 }),
  textAlignPreset: alignment('center', 'justify'),
  titleTextAlignPreset: alignment('center', 'right'),
  hyphenation: flag(false),
  paragraphIndent: choice('none', 'book', 'all'),
  paragraphIndentEm: number(PARAGRAPH_INDENT_EM_DEFAULT, { min: PARAGRAPH_INDENT_EM_MIN, max: 4 }),
  backgroundImageId: background<number | null>(null, backgroundImageRules.id),
  backgroundImageOpacity: background(0.25, backgroundImageRules.opacity),
  backgroundImageSize: background<'cover' | 'contain' | 'auto'>('cover', backgroundImageRules.size),
  backgroundImagePositionX: background(50, backgroundImageRules.position),
  backgroundImagePositionY: background(50, backgroundImageRules.position),
  backgroundImageBlur: background(0, backgroundImageRules.blur),
  backgroundImageZoom: background(1, backgroundImageRules.zoom),
}
