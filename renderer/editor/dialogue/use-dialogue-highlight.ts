/*
 * Feeds the dialogue highlight of one editor from the preferences, the theme's background and the
 * project's concept colours. An effect hands the mode and a colour lookup to
 * `setDialogueHighlight`, and does so again whenever one of these inputs changes; null goes there
 * instead while the highlight is off.
 */
import { colorForSurface } from '@pages/foundation/concepts/concept-style'
import { type ConceptRow, conceptsQueryOptions } from '@pages/foundation/data/concepts/concepts'
import { useThemeTokenValue } from '@pages/foundation/kit/watch/theme-changes'
import { blendOver, cssColorToHex } from '@pages/foundation/themes/page-colors'
import { resolveConceptColor } from '@shared/colors/hex-color'
import { useQuery } from '@tanstack/react-query'
import type { Editor } from '@tiptap/core'
import { useEffect } from 'react'
import type { RichTextEditorProps } from '../host/editor-props'
import { setDialogueHighlight } from './dialogue-highlight'

/** A plain object, so that the query cache keeps its identity while no colour changes. */
const colorsById = (rows: readonly ConceptRow[]) =>
  Object.fromEntries(
    rows.map(({ concepts: { id, color }, concept_types: type }) => [
      id,
      resolveConceptColor(color, type?.color),
    ]),
  )

/** Switches the highlight by the preferences, with speaker colours that can be read on this page. */
export function useDialogueHighlight(
  editor: Editor,
  projectId: number | null,
  { preferences = {}, dialogueSurfaceColor }: RichTextEditorProps,
): void {
  const { highlightDialogue: isOn = false, dialogueHighlightMode: mode = 'quotes' } = preferences
  const background = useThemeTokenValue('background')
  // Without a project nothing is fetched. While the highlight is off, the hook also doesn't
  // subscribe, so changes to concepts don't render the component again.
  const { data: colors } = useQuery({
    ...conceptsQueryOptions(projectId),
    enabled: isOn && projectId !== null,
    subscribed: isOn,
    select: isOn ? colorsById : () => undefined,
  })
  useEffect(() => {
    if (!isOn) return setDialogueHighlight(editor, null)
    const surface = blendOver(dialogueSurfaceColor, cssColorToHex(background))
    setDialogueHighlight(editor, {
      mode,
      // Until the concepts have loaded, and for an id that is not among them, `colorForSurface`
      // gets undefined.
      colorOf: id => colorForSurface(colors?.[id], surface),
    })
  }, [editor, isOn, mode, colors, dialogueSurfaceColor, background])
}
