import type { CSSProperties } from 'react'

/** The picture after a text. */
export const EditorBackgroundLayer = ({ style }: { readonly style: CSSProperties | null }) =>
  style && (
    <div className="editor-background" aria-hidden="true">
      <div style={style} />
    </div>
  )
