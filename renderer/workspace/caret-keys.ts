import { isMac } from '@pages/foundation/format/shortcuts'

type Way = readonly [
  direction: 'left' | 'right' | 'backward' | 'forward',
  by: 'character' | 'word' | 'line' | 'page' | 'paragraph' | 'lineboundary' | 'documentboundary',
]

export type TextAction =
  | readonly ['move' | 'select' | 'delete', ...Way]
  | readonly ['cut']
  | readonly ['copy']
  | readonly ['selectAll']

/** Where these lead the caret, in the words of `Selection.modify`, and by pages. With Shift they select what lies between. */
const CARET_KEYS: Readonly<Record<string, Way>> = {
  ArrowLeft: ['left', 'character'],
  ArrowRight: ['right', 'character'],
  ArrowUp: ['backward', 'line'],
  ArrowDown: ['forward', 'line'],
  Home: ['backward', 'lineboundary'],
  End: ['forward', 'lineboundary'],
  PageUp: ['backward', 'page'],
  PageDown: ['forward', 'page'],
  'Ctrl+ArrowLeft': ['left', 'word'],
  'Ctrl+ArrowRight': ['right', 'word'],
  'Ctrl+ArrowUp': ['backward', 'paragraph'],
  'Ctrl+ArrowDown': ['forward', 'paragraph'],
  'Ctrl+Home': ['backward', 'documentboundary'],
  'Ctrl+End': ['forward', 'documentboundary'],
  'Cmd+ArrowLeft': ['left', 'lineboundary'],
  'Cmd+ArrowRight': ['right', 'lineboundary'],
  'Cmd+ArrowUp': ['backward', 'documentboundary'],
  'Cmd+ArrowDown': ['forward', 'documentboundary'],
}

/** What the keys do in a text that write nothing. */
const ACTIONS: readonly (readonly [keys: string, TextAction])[] = [
  ...Object.entries(CARET_KEYS).flatMap(([keys, way]): [string, TextAction][] => [
    [keys, ['move', ...way]],
    [`Shift+${keys}`, ['select', ...way]],
  ]),
  ['Backspace', ['delete', 'backward', 'character']],
  ['Delete', ['delete', 'forward', 'character']],
  ['Ctrl+Backspace', ['delete', 'backward', 'word']],
  ['Ctrl+Delete', ['delete', 'forward', 'word']],
  ['Ctrl+x', ['cut']],
  ['Cmd+x', ['cut']],
  ['Ctrl+c', ['copy']],
  ['Cmd+c', ['copy']],
  // on a Mac, Ctrl+A leads to the start of the paragraph
  [isMac() ? 'Cmd+a' : 'Ctrl+a', ['selectAll']],
]

/** Behind the private characters that stand for pastes. */
const FIRST_MARK = 0xf800

type Keys = Pick<KeyboardEvent, 'key' | 'shiftKey' | 'ctrlKey' | 'altKey' | 'metaKey'>

/** The private character that stands for the keys among typed words. */
export function markOfKeys({ key, shiftKey, ctrlKey, altKey, metaKey }: Keys): string | undefined {
  const held = [shiftKey && 'Shift', ctrlKey && 'Ctrl', altKey && 'Alt', metaKey && 'Cmd', key]
  const pressed = held.filter(Boolean).join('+')
  const at = ACTIONS.findIndex(([keys]) => keys === pressed)
  return at < 0 ? undefined : String.fromCharCode(FIRST_MARK + at)
}

export const actionOfMark = (mark: string): TextAction | undefined =>
  ACTIONS[mark.charCodeAt(0) - FIRST_MARK]?.[1]
