// biome-ignore-all lint/suspicious/noArrayIndexKey: lines and runs have no identity but their place

import { isProgramPath } from '@shared/content/entity-href'
import { startsAtTheRight } from '@shared/typography/text-direction'
import type { CSSProperties } from 'react'
import { type Font, type InlineRun, runFont } from '../blocks/inline-runs'
import { entryAnchorId } from '../model/entry-anchor'
import type { TextFragment, TextLine } from '../pagination/page-records'

type TextFragmentViewProps = {
  readonly fragment: TextFragment
  /** Of a row of the contents: the number of the page that it points to. */
  readonly folio?: string
}

/** Draws the lines as they were measured, one by one: the browser never breaks them anew. */
export function TextFragmentView({ fragment, folio }: TextFragmentViewProps) {
  const { block, style, lines, dropCap, continuesOnNextPage } = fragment
  const target = block.tocTargetEntryId
  const content = lines.map((line, index) => {
    const hasFolio = folio !== undefined && index === lines.length - 1 && !continuesOnNextPage
    const runs = line.runs.map((run, at) => <RunView key={at} run={run} font={style} />)
    return (
      <div
        key={index}
        className={hasFolio ? 'pag-line pag-contents-row' : 'pag-line'}
        style={lineStyle(line, fragment)}
      >
        {index === 0 && dropCap && (
          <RunView
            run={dropCap.run}
            font={style}
            style={{ verticalAlign: -dropCap.dropPx, marginInlineEnd: dropCap.gapPx }}
          />
        )}
        {hasFolio ? <div>{runs}</div> : runs}
        {hasFolio && (
          <>
            <div className="pag-leader" />
            <div data-manuscript-toc-folio={folio}>{folio}</div>
          </>
        )}
      </div>
    )
  })
  const look = { ...fontStyle(style), lineHeight: `${style.lineHeightPx}px`, display: 'block' }
  // the whole paragraph decides: a line of it may begin with a foreign name
  const direction = startsAtTheRight(block.runs.map(run => run.text).join('')) ? 'rtl' : undefined
  if (target)
    return (
      <a href={`#${entryAnchorId(target)}`} dir={direction} style={look}>
        {content}
      </a>
    )
  return (
    <div
      className={block.kind === 'code' ? 'pag-code' : undefined}
      dir={direction}
      style={look}
      {...(block.kind === 'heading' && {
        role: 'heading',
        'aria-level': Number(block.attributes.level ?? 1),
      })}
    >
      {content}
    </div>
  )
}

function lineStyle(
  { heightPx, indentPx, isClosed }: TextLine,
  { style, block }: TextFragment,
): CSSProperties {
  const alignment = style.textAlign === 'justify' && isClosed ? 'left' : style.textAlign
  // Hebrew lines are at the left only where the writer has put them there
  const start = block.attributes.textAlign === 'left' ? 'left' : undefined
  return {
    height: heightPx,
    lineHeight: heightPx === style.lineHeightPx ? undefined : `${heightPx}px`,
    paddingInlineStart: indentPx || undefined,
    textAlignLast: alignment === 'left' ? start : alignment,
  }
}

const fontStyle = (font: Font): CSSProperties => ({
  fontFamily: font.fontFamily,
  fontSize: font.fontSizePx,
  fontWeight: font.fontWeight,
  fontStyle: font.isItalic ? 'italic' : undefined,
  letterSpacing: font.letterSpacingPx || undefined,
})

type RunViewProps = { readonly run: InlineRun; readonly font: Font; readonly style?: CSSProperties }

function RunView({ run, font, style }: RunViewProps) {
  const { text, marks, link } = run
  if (marks.length === 0 && !style) return text
  const lines = [
    marks.includes('underline') && 'underline',
    marks.includes('strike') && 'line-through',
  ]
  const look: CSSProperties = {
    ...fontStyle(runFont(run, font)),
    color: run.color,
    backgroundColor: run.backgroundColor,
    textDecorationLine: lines.filter(Boolean).join(' ') || undefined,
    verticalAlign: marks.includes('superscript')
      ? 'super'
      : marks.includes('subscript')
        ? 'sub'
        : undefined,
    ...style,
  }
  return link && isProgramPath(link) ? (
    <a href={link} style={look}>
      {text}
    </a>
  ) : (
    <span style={look}>{text}</span>
  )
}
