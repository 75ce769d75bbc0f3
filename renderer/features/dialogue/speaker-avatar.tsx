import { toObjectPosition } from '@pages/foundation/previews/preview-images'
import { readableFillText } from '@themes/color/contrast'
import { useState } from 'react'
import type { SpeakerLook } from './use-speakers'
import './dialogue.css'

type Props = { readonly speaker: SpeakerLook; readonly size?: number }

/** A speaker's picture over their initials; a question mark where nobody is known to speak. */
export function SpeakerAvatar({ speaker, size = 24 }: Props) {
  const { name = '?', imageUrl, imagePositionX: x, imagePositionY: y } = speaker
  const color = speaker.color?.slice(0, 7)
  const [failedUrl, setFailedUrl] = useState<string | null>(null)
  const fill = color && { background: color, color: readableFillText(color, '#ffffff') }
  return (
    <span
      aria-hidden="true"
      className="speaker-avatar"
      style={{ width: size, height: size, fontSize: size * 0.4, ...fill }}
    >
      {initialsOf(name)}
      {imageUrl && imageUrl !== failedUrl && (
        <img
          alt=""
          src={imageUrl}
          style={{ objectPosition: `${toObjectPosition(x)} ${toObjectPosition(y)}` }}
          onError={() => setFailedUrl(imageUrl)}
        />
      )}
    </span>
  )
}

/** Of the first and last word: the first two letters would be the same for every "Mr." */
function initialsOf(name: string): string {
  const words = name.trim().split(/\s+/)
  const letters = words.length > 1 ? [words[0], words.at(-1)].map(word => [...word!][0]) : [...name]
  return letters.slice(0, 2).join('').toUpperCase()
}
