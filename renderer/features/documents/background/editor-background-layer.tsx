import type { CSSProperties } from 'react'

/** The background image of a text. */
export const EditorBackgroundLayer = ({ style }: { readonly style: CSSProperties | null }) =>
  style && (
    <div className="editor-background" aria-hidden="true">
      <div style={style} />
    </div>
  )
