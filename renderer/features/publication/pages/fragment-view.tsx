import { DecorationDrawing } from '@pages/foundation/ornaments/decoration-drawing'
import { alignedMargin, flipTransform } from '@pages/foundation/ornaments/placement'
import { getDividerColor } from '@shared/content/divider'
import type { RichContentAttributes } from '@shared/content/rich-content'
import { safeStyleValue } from '@shared/content/schema/safe-style'
import { dividerMarkupOf } from '../html/drawings-html'
import type { PageFolio } from '../pagination/folios'
import type { PageFragment } from '../pagination/page-records'
import { TextFragmentView } from './text-fragment-view'

type FragmentViewProps = {
  readonly fragment: PageFragment
  readonly tocFolios: ReadonlyMap<string, PageFolio>
}

export function FragmentView({ fragment, tocFolios }: FragmentViewProps) {
  const box = { top: fragment.y, height: fragment.height }
  switch (fragment.kind) {
    case 'text':
      return (
        <div className="pag-fragment" style={box}>
          <TextFragmentView
            fragment={fragment}
            folio={tocFolios.get(fragment.block.tocTargetEntryId ?? '')?.formattedPageNumber}
          />
        </div>
      )
    case 'structure': {
      const { html, contentOffsetY, headHeight } = fragment
      // A continued table shows the border above its first row once more.
      const overlap = contentOffsetY > 0 ? 1 : 0
      const top = box.top + headHeight - overlap
      return (
        <>
          {headHeight > 0 && (
            <StructureSlice html={html} top={box.top} height={headHeight} offset={0} />
          )}
          <StructureSlice
            html={html}
            top={top}
            height={box.top + box.height - top}
            offset={contentOffsetY - overlap}
          />
        </>
      )
    }
    case 'image': {
      const { attributes } = fragment.block
      return (
        <div className="pag-fragment" style={box}>
          <img
            className="pag-picture"
            src={String(attributes.src)}
            alt={String(attributes.alt ?? '')}
            style={pictureStyle(attributes, fragment.width)}
          />
        </div>
      )
    }
    case 'decoration':
      return (
        <div className="pag-fragment" style={box}>
          <DecorationDrawing
            className="pag-picture"
            entry={fragment.block.entry}
            style={pictureStyle(fragment.block.attributes, fragment.width)}
          />
        </div>
      )
    case 'rule':
      return <RuleView attributes={fragment.block.attributes} box={box} />
    case 'space':
      return null
  }
}

type StructureSliceProps = {
  readonly html: string
  readonly top: number
  readonly height: number
  /** Where in the whole structure the slice begins. */
  readonly offset: number
}

/** Only its height is cut: the number of a long list's item may reach into the margin. */
const StructureSlice = ({ html, top, height, offset }: StructureSliceProps) => (
  <div className="pag-fragment" style={{ top, height, overflow: 'visible clip' }}>
    <div
      className="pag-structure"
      style={{ marginTop: -offset }}
      // biome-ignore lint/security/noDangerouslySetInnerHtml: written by the document's schema, which escapes all text
      dangerouslySetInnerHTML={{ __html: html }}
    />
  </div>
)

const pictureStyle = (attributes: RichContentAttributes, width: number) => ({
  width,
  margin: alignedMargin(attributes.alignment, '0'),
  transform: flipTransform(attributes),
  color: safeStyleValue(attributes.color) ?? undefined,
})

function RuleView({
  attributes,
  box,
}: {
  readonly attributes: RichContentAttributes
  readonly box: object
}) {
  const markup = dividerMarkupOf(attributes, 'width:24em;max-width:100%;height:24px')

  if (markup)
    return (
      <div
        className="pag-fragment pag-rule"
        style={box}
        // biome-ignore lint/security/noDangerouslySetInnerHtml: the drawings are part of the program
        dangerouslySetInnerHTML={{ __html: markup }}
      />
    )
  return (
    <div className="pag-fragment pag-rule" style={box}>
      <hr style={{ borderTopColor: getDividerColor(attributes.dividerColor) ?? undefined }} />
    </div>
  )
}
