import { Glyph } from '@pages/foundation/kit/glyph'
import { useState } from 'react'

type TextDisclosureProps = { readonly summary: string; readonly text: string }

/** A long preformatted text, which is in the page only while it is unfolded. */
export function TextDisclosure({ summary, text }: TextDisclosureProps) {
  const [isOpen, setOpen] = useState(false)
  return (
    <details onToggle={event => setOpen(event.currentTarget.open)}>
      <summary
        data-one-click
        className="flex w-fit items-center gap-1.5 rounded-xs py-1 text-muted-foreground hover:text-foreground"
      >
        <Glyph name={isOpen ? 'chevronDown' : 'chevronRight'} />
        {summary}
      </summary>
      {isOpen && (
        <pre
          // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, and must do so by keyboard
          tabIndex={0}
          className="wrap-anywhere my-1 max-h-80 select-text overflow-y-auto whitespace-pre-wrap rounded-md bg-muted p-3 text-xs"
        >
          {text}
        </pre>
      )}
    </details>
  )
}
