/*
 * Gives one kind of editor its own switches under names without the scope, beside all the full
 * names.
 */
import { uncapitalized } from '../utils/capitalized'
import type { EditorAppearanceScope, EditorViewSwitches } from './editor-view-preferences'

type WithoutScope<Name> = Name extends `segment${infer Rest}` ? Uncapitalize<Rest> : never

/** The switches as one editor reads them: `segmentDimMode` or `conceptDimMode` is its `dimMode`. */
export type EditorPreferences = Partial<
  EditorViewSwitches & {
    readonly [Name in keyof EditorViewSwitches as WithoutScope<Name>]: EditorViewSwitches[Name]
  }
>

export function editorPreferencesForScope(
  switches: EditorViewSwitches,
  scope: EditorAppearanceScope,
): EditorPreferences {
  // For `segment`, `segmentDimMode` becomes `dimMode`; `showSegmentScrollbar` does not begin with
  // the scope and gets no short name.
  const ofScope = Object.entries(switches)
    .filter(([name]) => name.startsWith(scope))
    .map(([name, value]) => [uncapitalized(name.slice(scope.length)), value])
  return { ...switches, ...Object.fromEntries(ofScope) }
}
