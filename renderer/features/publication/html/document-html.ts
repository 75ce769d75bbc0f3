/*
 * Builds the HTML of a single segment or concept, for a web page or for the printer. The content
 * is rendered into detached elements, changed there in place, and only then turned into a string.
 * A concept also gets its title, facts and relationships around the content, while a segment is
 * its content alone. isForPrint picks the markup and class names that match the print or the page
 * stylesheet.
 */
import { withoutLeadingTitle } from '@shared/content/title'
import { escapeHtml } from '@shared/utils/escape-html'
import { markStoredImages } from '../assets/stored-pictures'
import { collectDocumentAssets } from '../model/document-assets'
import {
  type ConceptMetadata,
  type ExportDocument,
  metadataLines,
  NO_RELATIONSHIPS,
  relationshipText,
} from '../model/export-document'
import { loadDividerMarks } from '../pagination/load-resources'
import { renderContent } from './content-html'
import { joinSigns } from './join-signs'

/** The `article` of one segment or concept. The printer finds stored pictures by their addresses. */
export async function buildExportDocumentBody(
  { title, content, metadata }: ExportDocument,
  { isForPrint, language }: { readonly isForPrint: boolean; readonly language: string },
): Promise<string> {
  // renderContent draws dividers synchronously and can't wait for their marks, so they are loaded
  // first.
  await loadDividerMarks(collectDocumentAssets(content))
  // A concept's title stands above its facts, and not once more below them.
  const rendered = renderContent((metadata ? withoutLeadingTitle(content) : content).content ?? [])
  // Both this step and the next change the elements themselves, so they must come before innerHTML
  // is read.
  joinSigns(rendered, language)
  if (!isForPrint) markStoredImages(rendered)
  const section = `<section class="${isForPrint ? 'content' : 'editor-content'}">${rendered.innerHTML}</section>`
  const parts = metadata
    ? [
        `<h1 dir="auto">${escapeHtml(title)}</h1>`,
        factsHtml(metadata, isForPrint),
        '<h2>Description</h2>',
        section,
        relationshipsHtml(metadata, isForPrint),
      ]
    : [section]
  return `<article class="document">\n${parts.join('\n')}\n</article>`
}

/**
 * On paper each fact is a paragraph with a bold name; on a page it is a pill in a list.
 */
function factsHtml(metadata: ConceptMetadata, isForPrint: boolean): string {
  const items = metadataLines(metadata).map(([name, value]) =>
    isForPrint
      ? `<p><strong>${name}:</strong> ${escapeHtml(value)}</p>`
      : `<li class="meta-pill">${name}: ${escapeHtml(value)}</li>`,
  )
  return isForPrint
    ? `<section class="meta">${items.join('')}</section>`
    : `<ul class="meta-list">${items.join('')}</ul>`
}

function relationshipsHtml({ relationships }: ConceptMetadata, isForPrint: boolean): string {
  const items = relationships.map(
    row =>
      `<li><strong>${escapeHtml(row.label)}</strong> ${escapeHtml(relationshipText(row))}</li>`,
  )
  // Without relationships the joined items are an empty string, so the list gets one item that
  // says so.
  return `<h2>Relationships</h2>\n<ul class="${isForPrint ? 'relationships' : 'relationship-list'}">${items.join('') || `<li>${NO_RELATIONSHIPS}</li>`}</ul>`
}
