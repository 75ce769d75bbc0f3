import type { IconSvgElement } from '@hugeicons/react'

type LineIconProps = {
  readonly icon: IconSvgElement
  readonly size?: number
  readonly className?: string
}

const markups = new WeakMap<IconSvgElement, string>()

const hyphenated = (name: string) => name.replaceAll(/[A-Z]/g, letter => `-${letter.toLowerCase()}`)

/** Icons are rendered as markup: React takes much longer to create them element by element, and lists have many. */
function markupOf(icon: IconSvgElement): string {
  const known = markups.get(icon)
  if (known !== undefined) return known
  const markup = icon
    .map(([tag, { key, ...attributes }]) => {
      const text = Object.entries(attributes).map(
        ([name, value]) => ` ${hyphenated(name)}="${value}"`,
      )
      return `<${tag}${text.join('')}/>`
    })
    .join('')
  markups.set(icon, markup)
  return markup
}

/** An icon as the interface draws it. Words beside it, or the name of its button, say what it means. */
export const LineIcon = ({ icon, size = 16, className }: LineIconProps) => (
  <svg
    viewBox="0 0 24 24"
    width={size}
    height={size}
    fill="none"
    className={className}
    pointerEvents="none"
    aria-hidden="true"
    // biome-ignore lint/security/noDangerouslySetInnerHtml: the drawings are part of the program
    dangerouslySetInnerHTML={{ __html: markupOf(icon) }}
  />
)
