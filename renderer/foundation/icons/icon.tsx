import { type ReactElement, useEffect, useState } from 'react'
import { knownDrawing, loadDrawing } from './icon-drawings'
import { DEFAULT_ICON_SIZE, frameOf, type IconOptions, resolveIconColor } from './icon-frame'

/** Draws the icon that a stored name stands for; nothing when there is no name. */
export function renderIconByName(name: unknown, options: IconOptions = {}): ReactElement | null {
  const trimmed = typeof name === 'string' ? name.trim() : ''
  return trimmed === '' ? null : <Icon name={trimmed} {...options} />
}

/** An icon of any set. Its place is kept while it loads; a name that no set knows leaves none. */
export const Icon = ({ name, ...options }: IconOptions & { name: string }) => {
  const drawing = useDrawing(name)
  if (drawing === null) return null
  const { size = DEFAULT_ICON_SIZE, className, style } = options
  return (
    <svg
      aria-hidden="true"
      focusable="false"
      width={size}
      height={size}
      className={className}
      style={{ display: 'inline-block', flexShrink: 0, color: resolveIconColor(options), ...style }}
      {...(drawing && {
        ...frameOf(drawing.set, options),
        // Safe as markup: the build made it from the installed icons.
        dangerouslySetInnerHTML: { __html: drawing.body },
      })}
    />
  )
}

function useDrawing(name: string) {
  const [, drawAgain] = useState({})
  const drawing = knownDrawing(name)
  const isMissing = drawing === undefined
  useEffect(() => {
    if (!isMissing) return
    let isShown = true
    loadDrawing(name)
      .then(() => isShown && drawAgain({}))
      // No icon is shown, and the next icon of the group tries again.
      .catch(() => {})
    return () => {
      isShown = false
    }
  }, [name, isMissing])
  return drawing
}
