/*
 * Adds attributes to nodes and marks defined elsewhere, by pairing lists of type names with rules
 * for reading and writing HTML. The framework merges them into the schema, so a type gets an
 * attribute only if its exact name is in the list. Several rules can return a `style` for the same
 * element; the framework joins these into one.
 */
import { type Attribute, Extension } from '@tiptap/core'
import { quoteFontFamilies } from '../../typography/font-names'
import { TEXT_ALIGNMENTS } from '../../typography/text-alignments'
import { numberAttribute, textAttribute } from './html-attribute'
import { safeStyleValue, styleAttribute } from './safe-style'

const textBlocks = ['paragraph', 'heading', 'entityHeading']

/**
 * Lists are named here but their items are not, and tables are absent too; the paragraphs inside
 * them still get a `blockId` of their own.
 */
const identifiedBlocks = [
  ...textBlocks,
  'blockquote',
  'codeBlock',
  'horizontalRule',
  'image',
  'details',
  'bulletList',
  'orderedList',
  'taskList',
]

/**
 * Browsers give font names back with quotes. `"Crimson Text", serif` is stored as `Crimson Text,
 * serif`, and rendering puts quotes back where a name needs them. Blank or refused text becomes
 * null.
 */
const withoutQuotes = (text: string) => safeStyleValue(text.replace(/["']/g, ''))

/** What the program keeps on the standard nodes and marks, beyond what they have by themselves. */
export const SavedContentAttributes = Extension.create({
  name: 'savedContentAttributes',

  addGlobalAttributes() {
    return [
      { types: identifiedBlocks, attributes: textAttribute('blockId', 'data-block-id') },
      {
        types: textBlocks,
        attributes: {
          textAlign: {
            default: null,
            // some word processors still write the old attribute
            parseHTML: element => {
              // The inline style wins over `align`. Lower case lets 'CENTER' be compared with the
              // list, and it is the list's spelling that gets stored; a value outside the list
              // becomes null.
              const alignment = element.style.textAlign || element.getAttribute('align')
              return TEXT_ALIGNMENTS.find(each => each === alignment?.toLowerCase()) ?? null
            },
            renderHTML: ({ textAlign }) => styleAttribute('text-align', textAlign),
          },
          lineHeight: spacing('lineHeight', 'data-line-height', ['line-height'], ''),
          paragraphDensity: spacing(
            'paragraphDensity',
            'data-paragraph-density',
            ['margin-top', 'margin-bottom'],
            'em',
          ),
          letterSpacing: spacing('letterSpacing', 'data-letter-spacing', ['letter-spacing'], 'em'),
          ...numberAttribute('dropCapLines', 'data-drop-cap-lines'),
        },
      },
      {
        types: [...textBlocks, 'textStyle'],
        attributes: {
          fontSize: {
            default: null,
            parseHTML: ({ style }) => withoutQuotes(style.fontSize),
            renderHTML: ({ fontSize }) => styleAttribute('font-size', fontSize),
          },
          fontFamily: {
            default: null,
            parseHTML: ({ style }) => withoutQuotes(style.fontFamily),
            // The stored font is checked before it is quoted, because a document need not have
            // come through the parse rule above. `styleAttribute` then checks the quoted result
            // once more.
            renderHTML: ({ fontFamily }) =>
              styleAttribute('font-family', quoteFontFamilies(safeStyleValue(fontFamily) ?? '')),
          },
        },
      },
      {
        types: ['textStyle'],
        attributes: {
          color: {
            default: null,
            parseHTML: ({ style }) => withoutQuotes(style.color),
            renderHTML: ({ color }) => {
              const safe = safeStyleValue(color)
              // the style sheet shows a shade of it that can be read on the page
              return safe ? { 'data-color': safe, style: `color: ${safe}` } : {}
            },
          },
        },
      },
      {
        types: ['paragraph'],
        attributes: textAttribute('firstLineIndent', 'data-first-line-indent'),
      },
      {
        types: ['link'],
        attributes: {
          ...textAttribute('data-entity-link', 'data-entity-link'),
          ...textAttribute('data-ref-number', 'data-ref-number'),
          ...textAttribute('data-external-link', 'data-external-link'),
          ...textAttribute('data-external-link-id', 'data-external-link-id'),
        },
      },
    ]
  },
})

/** A number in the document; in HTML it also stands as the style that shows it. */
function spacing(
  name: string,
  htmlName: string,
  properties: readonly string[],
  unit: string,
): Partial<Attribute> {
  // Default and parsing come from `numberAttribute`, so the number is read from the data attribute
  // alone: a pasted `line-height` without it is not picked up.
  return {
    ...numberAttribute(name, htmlName)[name],
    // Has to follow the spread, as it replaces the renderer that comes with it. A density of 0.5
    // gives `margin-top: 0.5em; margin-bottom: 0.5em`, and a line height of 1.5 stays without a
    // unit. Zero is written like any other number.
    renderHTML: ({ [name]: value }) =>
      typeof value === 'number'
        ? {
            [htmlName]: value,
            style: properties.map(each => `${each}: ${value}${unit}`).join('; '),
          }
        : {},
  }
}
