import { type PartProps, part } from '../part'

export const KbdGroup = part(
  'span',
  'kbd-group',
  'inline-flex items-baseline gap-0.5 whitespace-pre',
)
export const Kbd = part('kbd', 'kbd', 'kbd')

const separators = /(,\s+|\s*·\s*|\s+\/\s+)/
/** The last plus sign of "Ctrl++" is a key itself. */
const betweenKeys = /\s*\+\s*(?=\S)|\s+|(?=[⌘⇧⌥⌃])|(?<=[⌘⇧⌥⌃])/

const isSeparator = (piece: string) => new RegExp(`^${separators.source}$`).test(piece)
const keysOf = (piece: string) => piece.trim().split(betweenKeys).filter(Boolean)

interface KeyboardShortcutProps extends PartProps<typeof KbdGroup> {
  children: string
}

/** A shortcut text such as "⌘⇧Z / Ctrl+Y" as key caps. */
export const KeyboardShortcut = ({ children, ...props }: KeyboardShortcutProps) => (
  <KbdGroup {...props}>
    {children.split(separators).map((piece, at) =>
      isSeparator(piece) ? (
        piece
      ) : (
        // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of one text never move
        <KbdGroup key={at}>
          {keysOf(piece).map(key => (
            <Kbd key={key}>{key}</Kbd>
          ))}
        </KbdGroup>
      ),
    )}
  </KbdGroup>
)
